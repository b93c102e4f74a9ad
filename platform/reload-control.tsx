import { RefreshControl, type RefreshControlProps } from 'react-native';

export interface ReloadControlProps extends Omit<RefreshControlProps, 'refreshing' | 'onRefresh'> {
  /** The reload is running. */
  refreshing: boolean;
  onReload: () => void;
}

/** What a list takes as its `refreshControl`: pulled down, it asks for a reload. */
export const ReloadControl = ({ onReload, ...control }: ReloadControlProps) => (
  <RefreshControl {...control} onRefresh={onReload} />
);
