import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { create } from 'zustand';
import { AppAlertHost } from './AppAlertHost';
import { AppLoadingHost } from './AppLoadingHost';
import { AppPermissionPromptHost } from './AppPermissionPromptHost';
import { AppToastHost } from './AppToastHost';
import { AppToastV2Host } from './AppToastV2Host';
import { layerStyles } from './layer-styles';

const useWindows = create(() => ({ open: 0 }));
const count = (change: 1 | -1) => useWindows.setState(({ open }) => ({ open: open + change }));

interface AppOverlayHostProps {
  /** It is the last child of a modal window, which lies above the app's own. */
  inWindow?: boolean;
}

/**
 * All feedback above the app. Mounted over the route stack, and once more in every modal window; as
 * long as one is open, the one below rests.
 */
export function AppOverlayHost({ inWindow = false }: AppOverlayHostProps) {
  const isCovered = useWindows(({ open }) => open > 0) && !inWindow;
  useEffect(() => {
    if (!inWindow) return;
    count(1);
    return () => count(-1);
  }, [inWindow]);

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
