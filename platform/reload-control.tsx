import { useState } from 'react';
import { RefreshControl, type RefreshControlProps } from 'react-native';

export interface ReloadControlProps extends Omit<RefreshControlProps, 'refreshing' | 'onRefresh'> {
  /** A reload is running. */
  refreshing: boolean;
  /** Ends with it. */
  onReload: () => Promise<unknown>;
}

/** What a list takes as its `refreshControl`: pulled down, it asks for a reload. */
export function ReloadControl({ refreshing: _, onReload, ...control }: ReloadControlProps) {
  /** Any other reload stays unseen: an iPhone would push the rows down for it. */
  const [pulled, setPulled] = useState(false);
  return (
    <RefreshControl
      {...control}
      refreshing={pulled}
      onRefresh={() => {
        setPulled(true);
        onReload().finally(() => setPulled(false));
      }}
    />
  );
}
