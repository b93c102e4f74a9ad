/*
 * Shows one agreement as a document page and hands its back action to the owner, who takes it
 * away.
 */
import type { AgreementType } from '@/components/documents/agreement';
import { DocumentPage } from '@/components/documents/DocumentPage';

interface AgreementViewerProps {
  type: AgreementType;
  onClose: () => void;
}

export const AgreementViewer = ({ type, onClose }: AgreementViewerProps) => (
  <DocumentPage type={type} failureLog="load agreement content failed" onBack={onClose} />
);
