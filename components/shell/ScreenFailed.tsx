import type { ErrorBoundaryProps } from 'expo-router';
import { CommonPage } from '@/components/page/CommonPage';
import { NavBar } from '@/components/page/NavBar';
import { StatePanel } from '@/components/page/StatePanel';
import { goBackOr } from './open-fresh';

/** Stands in the place of a screen that threw while it was drawn. React has logged where. */
export const ScreenFailed = ({ retry }: ErrorBoundaryProps) => (
  <CommonPage>
    <NavBar onBack={() => goBackOr('/')} />
    <StatePanel of={{ state: 'failed', reload: retry }} />
  </CommonPage>
);
