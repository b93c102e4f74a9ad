/*
 * Shows one wear part, read from the route's parameters, and lets the user report its replacement.
 * A press finds out the robot's model, derives from model and part type which counters to reset,
 * asks for confirmation and sends the order through the cloud. Only an accepted order marks the
 * part as reset, and that mark starts the timer which closes the screen. Since each of these steps
 * can take a while, the screen checks that it is still in front before it asks a question or goes
 * back.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { router, useLocalSearchParams } from 'expo-router';
import { useEffect, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { type DeviceMaterialItem, getDeviceUseStatusApi } from '@/api/device';
import { resetRobotConsumablesApi } from '@/api/robot';
import { dataOf, isAccepted, tellFailure } from '@/components/page/answers';
import { CommonPage } from '@/components/page/CommonPage';
import { NavBar } from '@/components/page/NavBar';
import { PageFoot } from '@/components/page/PageFoot';
import { addressee, command } from '@/components/robot/command';
import { useInFront } from '@/components/shell/use-in-front';
import { colors } from '@/components/theme/colors';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { BusyContent } from '@/components/widgets/BusyContent';
import { Pressable } from '@/components/widgets/Pressable';
import { RemotePicture } from '@/components/widgets/RemotePicture';
import { readRecordParam } from '@/lib/route-record';
import { useSingleFlight } from '@/lib/use-single-flight';
import { wordsOf } from '@/lib/values';
import { useAppTranslation } from '@/locales';
import { useRobotStore } from '@/stores';
import { confirmAppAlert } from '@/stores/feedback/alert';
import { showAppErrorToastV2 } from '@/stores/feedback/toasts';
import { knownModelOf } from '@/stores/robot-store';
import { resetOf } from './usage-times';

/** Until the screen closes after a replacement, ms. */
const CLOSE_DELAY = 500;

/** The store knows only a robot that reports. */
async function getRobot(robotId: string) {
  const { robotInfo } = useRobotStore.getState();
  // An empty id, or that of the robot in the store, needs no request. The result may be null,
  // which the caller must tell apart from undefined.
  if (!robotId || robotInfo?.id === robotId) return robotInfo;
  return dataOf(getDeviceUseStatusApi({ robotId }));
}

/** One wear part of the current robot, and how to say that it was replaced. */
export function MaterialInfoScreen() {
  const { t } = useAppTranslation();
  const { item } = useLocalSearchParams<{ item?: string }>();
  // Read once, on the first render. A parameter that yields no record gives an empty part, so any
  // field may be missing below.
  const [part] = useState<Partial<DeviceMaterialItem>>(() => readRecordParam(item) ?? {});
  // The record's `id` is that of the robot; which part it is stands in `type`.
  const [name, robotId] = [wordsOf(part.name), wordsOf(part.id)];

  const inFront = useInFront();
  const [isReset, setIsReset] = useState(false);
  // Waits for the mark that an accepted order sets; a refused one never starts the timer.
  useEffect(() => {
    if (!isReset) return;
    // `router.back()` closes whatever is on top, so without the check it could close a screen
    // opened over this one.
    const timer = setTimeout(async () => {
      if (await inFront()) router.back();
    }, CLOSE_DELAY);
    // Leaving within the 500 ms cancels the timer, which would otherwise go back a second time.
    return () => clearTimeout(timer);
  }, [isReset, inFront]);

  /** Each model counts other parts: of an unknown one nobody knows which this is. */
  const isUnknown = useRobotStore(
    ({ lastRobot }) => lastRobot?.id === robotId && !knownModelOf(lastRobot),
  );
  // The order of steps matters: the model comes first, because without it there is nothing to
  // confirm, and the order goes out only after the user's yes. The single flight keeps a second
  // press from starting another run.
  const [replace, busy] = useSingleFlight(async () => {
    // Taken at the press, before the first wait, and used for the order further down.
    const to = addressee('cloud', robotId);
    // A failure is told to the user here and leaves undefined, so the run ends without a second
    // message.
    const robot = await getRobot(robotId).catch((error) => tellFailure(error, 't_request_failed'));
    // Null passes, as it means only that no robot was found. The check for the front keeps toast
    // and question from appearing over another screen.
    if (robot === undefined || !(await inFront())) return;
    const consumablesConfig = resetOf(knownModelOf(robot), part.type);
    // The button is hidden only if the store's last robot is this one and its model is unknown.
    // For any other robot the model turns out here, so a missing reset still has to be handled.
    if (!consumablesConfig) {
      showAppErrorToastV2(t('t_unknown_consumable_type'));
      return;
    }
    // Declining sends nothing and leaves the part as it was, ready for another press.
    if (!(await confirmAppAlert({ message: t('t_text_update', { val: name }) }))) return;
    const request = command(to, 'set', (order) =>
      resetRobotConsumablesApi({ robotId, consumablesConfig }, order),
    );
    // After a refusal the button can be pressed again. After acceptance `isReset` keeps it
    // disabled until the screen closes, so the same part is not reset twice.
    if (await isAccepted(request)) setIsReset(true);
  });

  // Title, information and advice are drawn only if they hold something; the two figures are drawn
  // in any case.
  return (
    <CommonPage>
      <NavBar title={name} />
      <ScrollView contentContainerStyle={styles.page}>
        <RemotePicture
          uri={part.icon}
          style={styles.picture}
          placeholder={
            <View style={styles.noPicture}>
              <Ionicons name="image-outline" size={56} color={designTokens.TEXT_COLOR_MUTED} />
            </View>
          }
        />
        <View style={styles.figures}>
          <Figure label={t('t_has_work')} value={part.work} unit="h" />
          <View style={styles.divider} />
          <Figure label={t('t_left')} value={part.percent} unit="%" />
        </View>
        <View style={styles.texts}>
          {!!part.title && <ThemedText type="defaultSemiBold">{part.title}</ThemedText>}
          {!!part.info && <ThemedText style={styles.info}>{part.info}</ThemedText>}
          {!!part.suggest && (
            <ThemedText style={designTokens.BODY_SECONDARY_TEXT_STYLE}>{part.suggest}</ThemedText>
          )}
        </View>
      </ScrollView>
      <PageFoot>
        {!isUnknown && (
          <Pressable
            accessibilityRole="button"
            aria-busy={busy}
            disabled={busy || isReset}
            onPress={replace}
            style={fading(styles.button, isReset && styles.disabled)}
          >
            <BusyContent busy={busy}>
              <ThemedText style={styles.buttonText}>{t('t_i_have_replaced')}</ThemedText>
            </BusyContent>
          </Pressable>
        )}
        <ThemedText style={styles.hint}>
          {t('t_if_you_want_to_buy_please_call_service_hot_line')}
        </ThemedText>
      </PageFoot>
    </CommonPage>
  );
}

interface FigureProps {
  label: string;
  /**
   * May be missing, as the part from the route can lack any field.
   */
  value?: number;
  unit: string;
}

/**
 * A missing or null value reads as 0. The no-break space keeps figure and unit together on one
 * line, as in 7 and %.
 */
const Figure = ({ label, value, unit }: FigureProps) => (
  <View style={styles.figure}>
    <ThemedText isFramed style={designTokens.BODY_SECONDARY_TEXT_STYLE}>
      {label}
    </ThemedText>
    <ThemedText style={styles.value}>
      {value || 0}
      <ThemedText style={styles.unit}>{`\u00a0${unit}`}</ThemedText>
    </ThemedText>
  </View>
);

/**
 * `noPicture` has no size of its own: it fills the frame it is placed in.
 */
const styles = StyleSheet.create({
  page: { ...designTokens.COLUMN_VIEW_STYLE, flexGrow: 1, paddingBottom: 24 },
  picture: { width: '100%', height: 210 },
  noPicture: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.card,
  },
  figures: { flexDirection: 'row', alignItems: 'center', paddingVertical: 20 },
  figure: { flex: 1, alignItems: 'center', gap: 4, paddingHorizontal: 8 },
  divider: { width: 1, height: 32, backgroundColor: colors.border },
  value: { fontSize: 26, lineHeight: 32, fontWeight: '700' },
  unit: { fontSize: 15, lineHeight: 32 },
  texts: { paddingHorizontal: 16, gap: 8 },
  info: { fontSize: 15, lineHeight: 22 },
  button: {
    alignSelf: 'center',
    width: 276,
    maxWidth: '100%',
    minHeight: 43,
    paddingHorizontal: 16,
    paddingVertical: 8,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderRadius: 22,
    borderColor: colors.tint,
  },
  disabled: { opacity: 0.5 },
  buttonText: { fontWeight: '600', color: colors.tint, textAlign: 'center' },
  hint: { ...designTokens.HELPER_TEXT_STYLE, textAlign: 'center' },
});
