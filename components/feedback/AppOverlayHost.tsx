import { createContext, useContext, useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { create } from 'zustand';
import { AppAlertHost } from './AppAlertHost';
import { AppLoadingHost } from './AppLoadingHost';
import { AppPermissionPromptHost } from './AppPermissionPromptHost';
import { AppToastHost } from './AppToastHost';
import { AppToastV2Host } from './AppToastV2Host';
import { layerStyles } from './layer-styles';

/** How many modal windows lie around a place. */
export const WindowDepth = createContext(0);

const useHosts = create(() => ({ hosts: [] as { depth: number }[] }));

/**
 * All feedback above the app. Mounted over the route stack, and once more as the last child of every
 * modal window; as long as one is open, those below rest.
 */
export function AppOverlayHost() {
  const depth = useContext(WindowDepth);
  const isCovered = useHosts(({ hosts }) => hosts.some((host) => host.depth > depth));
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

const styles = StyleSheet.create({ above: { zIndex: 9998, elevation: 9998 } });
