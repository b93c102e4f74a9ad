import { createContext, type ReactNode, useContext, useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { create } from 'zustand';
import { covered } from '@/platform/covered';
import { useAppAlertStore } from '@/stores/feedback/alert';
import { useAppLoadingStore } from '@/stores/feedback/loading';
import { AppAlertHost } from './AppAlertHost';
import { AppLoadingHost } from './AppLoadingHost';
import { AppPermissionPromptHost } from './AppPermissionPromptHost';
import { AppToastHost } from './AppToastHost';
import { AppToastV2Host } from './AppToastV2Host';
import { layerStyles } from './layer-styles';

/** How many modal windows lie around a place. */
export const WindowDepth = createContext(0);

const useHosts = create(() => ({ hosts: [] as { depth: number }[] }));

const useIsCovered = (depth: number) =>
  useHosts(({ hosts }) => hosts.some((host) => host.depth > depth));

/**
 * All feedback above the app. Mounted over the route stack, and once more as the last child of every
 * modal window; as long as one is open, those below rest.
 */
export function AppOverlayHost() {
  const depth = useContext(WindowDepth);
  const isCovered = useIsCovered(depth);
  useEffect(() => {
    const host = { depth };
    useHosts.setState(({ hosts }) => ({ hosts: [...hosts, host] }));
    return () =>
      useHosts.setState(({ hosts }) => ({ hosts: hosts.filter((other) => other !== host) }));
  }, [depth]);

  return (
    !isCovered && (
      <View style={[layerStyles.window, layerStyles.takesTouchesOnCardsOnly, styles.above]}>
        <AppPermissionPromptHost />
        <AppToastHost />
        <AppToastV2Host />
        <AppLoadingHost />
        <AppAlertHost />
      </View>
    )
  );
}

/** What lies below it in its window: no screen reader finds that while an alert or the loading card shows. */
export function UnderOverlay({ children }: { children: ReactNode }) {
  const isCovered = useIsCovered(useContext(WindowDepth));
  const isAsking = useAppAlertStore(({ visible }) => visible);
  const isLoading = useAppLoadingStore(({ visible }) => visible);
  return (
    <View
      {...covered(!isCovered && (isAsking || isLoading))}
      // A view that came and went would take all native ones in it along.
      collapsable={false}
      style={layerStyles.window}
    >
      {children}
    </View>
  );
}

const styles = StyleSheet.create({ above: { zIndex: 9998, elevation: 9998 } });
