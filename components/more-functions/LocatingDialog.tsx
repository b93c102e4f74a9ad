import { type Ref, useCallback, useEffect, useImperativeHandle, useRef, useState } from 'react';
import { ActivityIndicator, StyleSheet } from 'react-native';
import { deviceMapinitApi } from '@/api/device';
import { type CloudSocketEnvelope, Realtime_WS } from '@/api/realtime';
import { isAccepted } from '@/components/page/answers';
import { type Addressee, addressee, command } from '@/components/robot/command';
import { colors } from '@/components/theme/colors';
import { ThemedText } from '@/components/theme/ThemedText';
import { CardDialog } from '@/components/widgets/CardDialog';
import type { Order } from '@/lib/order';
import { pause } from '@/lib/pause';
import { useSingleFlight } from '@/lib/use-single-flight';
import { useAppTranslation } from '@/locales';
import { dismissAppToastV2, showAppLoadingToastV2 } from '@/stores/feedback/toasts';

export interface LocatingDialogHandle {
  /** Asks the robot to find its place on its map, and waits for it. `to`: of the press, if a question came between. */
  open(to?: Addressee): void;
  closeDialog(): void;
}

interface LocatingDialogProps {
  ref?: Ref<LocatingDialogHandle>;
  /** The current robot's. */
  robotId?: string;
}

/** In the result frames; any other status is an end. */
const STILL_LOCATING = 2;

/** Within so many ms a robot that is still looking says so again. */
const PATIENCE = 5000;

/** The window covers what stops the robot: a cancel that hangs keeps it open no longer, in ms. */
const CANCEL_TIME = 3000;

const request =
  (type: 0 | 1, { id }: Addressee) =>
  (order: Order) =>
    deviceMapinitApi({ id, type, status: 1 }, order);

/** Covers the app while the current robot looks for its place on its map. */
export function LocatingDialog({ ref, robotId = '' }: LocatingDialogProps) {
  const { t } = useAppTranslation();
  /** The robot that is waited for. */
  const [locating, setLocating] = useState<Addressee>();
  /** What was begun last; nothing once it has ended. */
  const run = useRef<{ cancelFailed: boolean }>(null);
  // A robot that drops out goes on looking: only another one in its place ends the wait.
  if (locating && robotId && locating.id !== robotId) setLocating(undefined);

  const end = useCallback(() => {
    run.current = null;
    setLocating(undefined);
  }, []);

  // Somebody else has taken the robot: nothing waits any more, also when it is the user's again later.
  useEffect(() => Realtime_WS.on('deviceLoginOut', end), [end]);

  useEffect(
    () =>
      Realtime_WS.on('locationed', (frame: CloudSocketEnvelope) => {
        const { status } = (frame.content ?? frame) as { status?: unknown };
        if (status !== STILL_LOCATING) end();
      }),
    [end],
  );

  // The result may have come while nobody could hear it.
  useEffect(() => {
    if (!locating) return;
    let timer: ReturnType<typeof setTimeout>;
    const undo = [
      Realtime_WS.hurry(0),
      Realtime_WS.on('open', () => {
        clearTimeout(timer);
        timer = setTimeout(end, PATIENCE);
      }),
      Realtime_WS.on('locationed', () => clearTimeout(timer)),
      () => clearTimeout(timer),
    ];
    return () => {
      for (const stop of undo) stop();
    };
  }, [locating, end]);

  const [start] = useSingleFlight(async (to: Addressee = addressee('cloud', robotId)) => {
    const own = { cancelFailed: false };
    run.current = own;
    const toast = showAppLoadingToastV2('');
    const isAgreed = await isAccepted(command(to, 'place', request(1, to)));
    dismissAppToastV2(toast);
    // The result may have come before this answer.
    if (isAgreed && run.current === own) setLocating(to);
  });

  const [cancel] = useSingleFlight(async () => {
    if (!locating) return;
    const own = run.current;
    const answer = isAccepted(command(locating, 'end', request(0, locating)));
    // The robot may have ended unheard, and then refuses: nothing else would close the window.
    if (own?.cancelFailed) return end();
    const cancelled = await Promise.race([answer, pause(CANCEL_TIME).then(() => true)]);
    if (run.current !== own) return;
    if (cancelled || !Realtime_WS.connected) end();
    else if (own) own.cancelFailed = true;
  });

  useImperativeHandle(ref, () => ({ open: start, closeDialog: end }));
  return (
    <CardDialog
      visible={locating !== undefined}
      onClose={cancel}
      overlayPressToClose={false}
      buttons={[{ title: t('t_cancel_positioning'), onPress: cancel }]}
    >
      <ActivityIndicator size="large" color={colors.tint} style={styles.spinner} />
      <ThemedText accessibilityLiveRegion="polite" style={styles.text}>
        {t('t_positioning_please_wait')}
      </ThemedText>
    </CardDialog>
  );
}

const styles = StyleSheet.create({
  spinner: { paddingTop: 8 },
  text: { textAlign: 'center' },
});
