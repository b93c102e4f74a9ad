import { useIsFocused } from 'expo-router';
import { type ReactNode, useContext, useEffect, useEffectEvent, useState } from 'react';
import {
  KeyboardAvoidingView,
  Modal,
  type ModalProps,
  type StyleProp,
  StyleSheet,
  type ViewStyle,
} from 'react-native';
import { GestureHandlerRootView } from 'react-native-gesture-handler';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { AppOverlayHost, UnderOverlay, WindowDepth } from '@/components/feedback/AppOverlayHost';
import { Pressable } from '@/components/widgets/Pressable';
import { pause } from '@/lib/pause';
import { useAppTranslation } from '@/locales';
import { pressBack, pushBackHandler } from '@/platform/back';
import { windowPauseMs } from '@/platform/window-pause';

export interface SheetWindowProps {
  /** Another screen above its own hides it meanwhile: what it must not forget, the owner keeps. */
  visible: boolean;
  /** The user wants it closed: back key, or a tap on the mask. The owner then hides it. */
  onClose: () => void;
  overlayPressToClose?: boolean;
  animationType?: ModalProps['animationType'];
  rootStyle?: StyleProp<ViewStyle>;
  overlayStyle?: StyleProp<ViewStyle>;
  /** Stands at the foot of the window and keeps clear of the bottom inset by itself. */
  children?: ReactNode;
}

/**
 * The window of every sheet and dialog: a mask over the screen, the back key, feedback on top. It
 * rises above the on-screen keyboard.
 */
export function SheetWindow({
  visible,
  onClose,
  overlayPressToClose = true,
  animationType = 'slide',
  rootStyle,
  overlayStyle,
  children,
}: SheetWindowProps) {
  const { t } = useAppTranslation();
  const insets = useSafeAreaInsets();
  const depth = useContext(WindowDepth) + 1;
  // A modal window would lie above every screen that is opened later.
  const shown = useTurn(useIsFocused() && visible);
  const close = useEffectEvent(() => onClose());

  useEffect(() => {
    if (!shown) return;
    return pushBackHandler('sheet', () => {
      close();
      return true;
    });
  }, [shown]);

  return (
    <Modal
      transparent
      statusBarTranslucent
      navigationBarTranslucent
      visible={shown}
      animationType={animationType}
      onRequestClose={pressBack}
    >
      <WindowDepth value={depth}>
        {/* A modal window lies outside the app's own root, where gestures would not be heard. */}
        <GestureHandlerRootView style={styles.fill}>
          <UnderOverlay>
            <KeyboardAvoidingView
              behavior="padding"
              style={[styles.root, { paddingTop: insets.top }, rootStyle]}
            >
              <Pressable
                accessibilityRole="button"
                accessibilityLabel={t('t_common_back')}
                disabled={!overlayPressToClose}
                onPress={onClose}
                style={[styles.mask, overlayStyle]}
              />
              {children}
            </KeyboardAvoidingView>
          </UnderOverlay>
        </GestureHandlerRootView>
        {/* While it slides out, the screen's own layer shows what there is to tell. */}
        {shown && <AppOverlayHost />}
      </WindowDepth>
    </Modal>
  );
}

/** When the next window may show, by the clock that nobody can set. */
let freeAt = 0;

/** For windows of the system, which an iPhone drops, too, while a sheet slides out. */
export const untilSheetsAreGone = () => pause(freeAt - performance.now());

/** Whether a wanted window may show: the one before it has gone. */
function useTurn(wanted: boolean) {
  const pauseMs = windowPauseMs();
  const [isFree, setFree] = useState(false);
  useEffect(() => {
    if (!wanted || pauseMs === 0) return;
    const timer = setTimeout(() => setFree(true), freeAt - performance.now());
    return () => {
      clearTimeout(timer);
      setFree(false);
      freeAt = performance.now() + pauseMs;
    };
  }, [wanted, pauseMs]);
  return wanted && (isFree || pauseMs === 0);
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  root: { flex: 1, justifyContent: 'flex-end' },
  mask: { ...StyleSheet.absoluteFill, backgroundColor: 'rgba(15, 23, 42, 0.4)' },
});
