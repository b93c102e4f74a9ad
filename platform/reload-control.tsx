import { useEffect, useState } from 'react';
import { RefreshControl, type RefreshControlProps } from 'react-native';

export interface ReloadControlProps extends Omit<RefreshControlProps, 'refreshing' | 'onRefresh'> {
  /** The reload is running. */
  refreshing: boolean;
  onReload: () => void;
}

/** What a list takes as its `refreshControl`: pulled down, it asks for a reload. */
export function ReloadControl({ refreshing, onReload, ...control }: ReloadControlProps) {
  /** Any other reload stays unseen: an iPhone would push the rows down for it. */
  const [pulled, setPulled] = useState(false);
  useEffect(() => {
    if (!refreshing) setPulled(false);
  }, [refreshing]);
  return (
    <RefreshControl
      {...control}
      refreshing={pulled && refreshing}
      onRefresh={() => {
        setPulled(true);
        onReload();
      }}
    />
  );
}
