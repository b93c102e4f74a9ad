import { StyleSheet, View } from 'react-native';
import { AppAlertHost } from './AppAlertHost';
import { AppLoadingHost } from './AppLoadingHost';
import { AppPermissionPromptHost } from './AppPermissionPromptHost';
import { AppToastHost } from './AppToastHost';
import { AppToastV2Host } from './AppToastV2Host';
import { layerStyles } from './layer-styles';

/**
 * All feedback above the app. Mounted over the route stack, and once more as the last child of
 * every modal window, which lies above the app's own; all of them draw the same stores.
 */
export const AppOverlayHost = () => (
  <View style={[layerStyles.window, layerStyles.takesTouchesOnCardsOnly, styles.above]}>
    <AppPermissionPromptHost />
    <AppToastHost />
    <AppToastV2Host />
    <AppLoadingHost />
    <AppAlertHost />
  </View>
);

const styles = StyleSheet.create({ above: { zIndex: 9998, elevation: 9998 } });
