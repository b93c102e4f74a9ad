/*
 * Two screens over one page component, differing only in document type and failure text; both can
 * reload.
 */
import { DocumentPage } from '@/components/documents/DocumentPage';

export const UserServerScreen = () => (
  <DocumentPage type="user" failureLog="get user agreement failed" canReload />
);

export const PrivacyPolicyScreen = () => (
  <DocumentPage type="privacy" failureLog="get privacy policy failed" canReload />
);
