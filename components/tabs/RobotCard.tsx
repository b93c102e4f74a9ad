/*
 * Draws the current robot as one large button that leads to the live view. Name, type and online
 * text come from the `robot` prop, the model from the robot store, and whether the robot has been
 * heard of lately from `useRobotNow`. That last answer governs the rest: without it the card keeps
 * the name and type but claims nothing about the state. `StateTag` adds the state in words when
 * the robot is heard and not offline.
 */
import { StyleSheet, View } from 'react-native';
import { useRobotNow } from '@/components/robot/known';
import { useHandOver } from '@/components/shell/use-hand-over';
import { colors } from '@/components/theme/colors';
import { useLargeLetters } from '@/components/theme/letters';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { WholeWords } from '@/components/theme/WholeWords';
import { Chevron } from '@/components/widgets/ListRow';
import { Pressable } from '@/components/widgets/Pressable';
import { RobotImage } from '@/components/widgets/RobotImage';
import {
  getRobotStateColor,
  getRobotStateTranslationKey,
  isRobotIdleState,
  isRobotOfflineState,
} from '@/config/robot-states';
import { wordsOf } from '@/lib/values';
import { useAppTranslation } from '@/locales';
import { useRobotStore } from '@/stores';
import type { HomeRobot } from './use-home-robot';

interface RobotCardProps {
  robot: HomeRobot;
  /** Address of its own picture. */
  avatar?: string;
}

/** The current robot; a tap watches it live. */
export function RobotCard({ robot, avatar }: RobotCardProps) {
  const [handOver] = useHandOver();
  const isLarge = useLargeLetters();
  const model = useRobotStore(({ robotModel }) => robotModel);
  // Everything but 'old' counts as heard.
  const isHeard = useRobotNow('cloud', ({ sure }) => sure !== 'old');
  // A missing status is treated as 0, so the functions below always get a number.
  const state = robot.robotStatus ?? 0;
  const isOffline = isRobotOfflineState(state);
  const known = isOffline ? '#FF584E' : '#41bcc0';
  // An unheard robot gets the colour for "no state", whatever its last status was, so that an old
  // status does not look like a present one.
  const signal = { color: isHeard ? known : getRobotStateColor(null) };
  // Three cases follow: unheard shows "--" and no tag, heard but offline shows the online text and
  // no tag, otherwise both show. `beside` is the width the name cannot use: 64 is the padding of
  // page and card, 4 × 16. 202 adds the picture's 92 and two gaps of 14, which leaves 18 for the
  // chevron. With large letters the texts stand below the picture, so only the 64 remain.
  return (
    <Pressable
      accessibilityRole="button"
      onPress={() => handOver('/realtime')}
      style={({ pressed }) => [styles.card, pressed && { backgroundColor: colors.pressedCard }]}
    >
      <View style={styles.frame}>
        <RobotImage robotModel={model} httpImg={avatar} style={styles.picture} />
      </View>
      <View style={[styles.texts, isLarge && styles.below]}>
        <WholeWords beside={isLarge ? 64 : 202} style={styles.name}>
          {wordsOf(robot.name)}
        </WholeWords>
        <View style={styles.line}>
          <ThemedText style={styles.type}>{wordsOf(robot.type)}</ThemedText>
          <View style={styles.online}>
            <View style={[styles.dot, { backgroundColor: signal.color }]} />
            <ThemedText style={[styles.onlineText, signal]}>
              {isHeard ? wordsOf(robot.online) : '--'}
            </ThemedText>
          </View>
        </View>
        {isHeard && !isOffline && <StateTag state={state} />}
      </View>
      <View style={isLarge && styles.besidePicture}>
        <Chevron />
      </View>
    </Pressable>
  );
}

function StateTag({ state }: { state: number }) {
  const { t } = useAppTranslation();
  const color = getRobotStateColor(state);
  // An idle robot gets a neutral outline. For others, "40" is appended as the alpha part, 64 of
  // 255 or about a quarter: '#41bcc0' would become '#41bcc040'. This works only while
  // `getRobotStateColor` returns colours of six hex digits.
  const look = isRobotIdleState(state)
    ? { color: '#050F1A', backgroundColor: 'transparent', borderColor: '#C4C8CC' }
    : { color, backgroundColor: `${color}40`, borderColor: color };
  return (
    <ThemedText style={[styles.tag, look]}>{t(getRobotStateTranslationKey(state))}</ThemedText>
  );
}

/**
 * Some numbers depend on each other. The frame's radius of 46 is half its 92, which makes it a
 * circle. Its middle lies 16 + 46 = 62 below the card's edge, so `top: 53` centres a chevron 18
 * high beside it. The full `flexBasis` needs `flexWrap` on the card to move the texts to a line of
 * their own.
 */
const styles = StyleSheet.create({
  card: {
    padding: 16,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: 14,
    borderRadius: 20,
    backgroundColor: colors.card,
  },
  frame: {
    width: 92,
    height: 92,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 46,
    backgroundColor: colors.white,
  },
  picture: { width: 68, height: 68 },
  texts: { flex: 1, alignItems: 'flex-start', gap: 6 },
  // With large letters the name has the whole width for its words.
  below: { flexBasis: '100%' },
  besidePicture: { position: 'absolute', top: 53, right: 16 },
  // A browser breaks a long word only in a text that may not grow.
  name: { maxWidth: '100%', fontSize: 18, lineHeight: 24, fontWeight: 'bold' },
  line: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', columnGap: 10 },
  type: designTokens.BODY_SECONDARY_TEXT_STYLE,
  online: { flexDirection: 'row', alignItems: 'center', gap: 5 },
  dot: { width: 8, height: 8, borderRadius: 4 },
  onlineText: { fontSize: 14, lineHeight: 20 },
  tag: {
    paddingHorizontal: 10,
    paddingVertical: 2,
    overflow: 'hidden',
    borderWidth: 1,
    borderRadius: 12,
    fontSize: 12,
    lineHeight: 16,
  },
});
