/*
 * Draws the robot's picture on the home screen, scaled to the room that is left, with the
 * emergency-stop buttons laid over its lower edge. Layout takes two passes: the card is first
 * drawn without a measurement, then onLayout stores its size and getHeroLayout works out the
 * padding and the picture's height anew. The emergency state is read in a component of its own, so
 * a change there redraws the buttons and not the picture.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { memo, useState } from 'react';
import { Image, StyleSheet, useWindowDimensions, View } from 'react-native';
import { useEmergencyStop } from '@/components/more-functions/use-emergency-stop';
import { colors } from '@/components/theme/colors';
import { useLargeLetters } from '@/components/theme/letters';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { BusyContent } from '@/components/widgets/BusyContent';
import { Pressable } from '@/components/widgets/Pressable';
import { robotPictureOf } from '@/components/widgets/robot-pictures';
import { useAppTranslation } from '@/locales';
import { getHeroLayout } from './hero-size';
import { HOME_PRIMARY_CARD_SHADOW_STYLE } from './layout';

/** The robot as it looks, in the room that the other cards leave. */
export const RobotHeroCard = memo(function RobotHeroCard({ robotModel }: { robotModel: string }) {
  const { t } = useAppTranslation();
  const window = useWindowDimensions();
  // Null until the first onLayout, so getHeroLayout must cope with a missing size. The box it
  // returns is styled onto the very view that is measured: if the box made the card's outer size
  // follow the measurement, one layout would set off the next.
  const [size, setSize] = useState<{ width: number; height: number } | null>(null);
  // The aspect is width divided by height and fixes the picture's width: a pictureHeight of 200
  // with an aspect of 1.5 gives 300, as far as the 100% limits in styles.fitting allow.
  const { source, aspect } = robotPictureOf(robotModel);
  const { box, pictureHeight } = getHeroLayout(window, size, aspect);
  return (
    <View onLayout={({ nativeEvent }) => setSize(nativeEvent.layout)} style={[styles.card, box]}>
      <ThemedText style={styles.model}>
        {t('t_product_type')} {robotModel}
      </ThemedText>
      <View style={styles.scene}>
        {/* Takes no room: the card would grow with it, and it with the card. */}
        <View style={styles.picture}>
          <Image
            aria-hidden
            source={source}
            resizeMode="contain"
            style={[styles.fitting, { height: pictureHeight, aspectRatio: aspect }]}
          />
        </View>
      </View>
      <EmergencyBar inset={box.paddingHorizontal} />
    </View>
  );
});

/** What can be done about an emergency stop, while there is one. */
function EmergencyBar({ inset }: { inset: number }) {
  const { t } = useAppTranslation();
  // busy blocks both buttons at once, while resetting and toggling each mark the one button whose
  // action is running.
  const { isStopped, isPushed, canReset, busy, resetting, toggling, reset, togglePushing } =
    useEmergencyStop();
  // Large letters would not fit side by side, so the buttons are then stacked.
  const isLarge = useLargeLetters();
  // Must stay below the hooks: React needs the same hooks in every render, whether the robot is
  // stopped or not.
  if (!isStopped) return null;
  return (
    <View style={[styles.dock, { left: inset, right: inset }]}>
      <View style={[styles.bar, isLarge && styles.column]}>
        {canReset && (
          <BarButton
            icon="refresh"
            label={t('t_emergency_stop_reset')}
            look={LOOKS.reset}
            busy={resetting}
            disabled={busy}
            onPress={reset}
          />
        )}
        <BarButton
          icon={isPushed ? 'lock-closed-outline' : 'lock-open-outline'}
          label={t(isPushed ? 't_robot_state_emergency_stop' : 't_loose_shaft')}
          look={isPushed ? LOOKS.pushed : LOOKS.locked}
          busy={toggling}
          disabled={busy}
          onPress={togglePushing}
        />
      </View>
    </View>
  );
}

/**
 * The text colour also paints the icon and is handed to BusyContent. BarButtonProps takes its type
 * from the reset entry, so the entries have to keep one shape.
 */
const LOOKS = {
  reset: { fill: '#EF4444', border: '#EF4444', text: colors.white },
  pushed: { fill: colors.deepBlue, border: colors.deepBlue, text: colors.white },
  locked: { fill: colors.white, border: colors.border, text: '#374151' },
};

interface BarButtonProps {
  icon: 'refresh' | 'lock-closed-outline' | 'lock-open-outline';
  label: string;
  look: (typeof LOOKS)['reset'];
  busy: boolean;
  disabled: boolean;
  onPress: () => void;
}

/**
 * Later styles win, so a button that is disabled while still pressed gets an opacity of 0.5 and
 * not 0.85. The label is also set on the Pressable itself, which keeps its name for screen readers
 * whatever BusyContent shows.
 */
const BarButton = ({ icon, label, look, busy, disabled, onPress }: BarButtonProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={label}
    aria-busy={busy}
    disabled={disabled}
    onPress={onPress}
    style={({ pressed }) => [
      styles.button,
      { backgroundColor: look.fill, borderColor: look.border },
      pressed && styles.pressed,
      disabled && styles.disabled,
    ]}
  >
    <BusyContent busy={busy} color={look.text} style={styles.content}>
      <Ionicons name={icon} size={15} color={look.text} />
      <ThemedText style={[styles.label, { color: look.text }]}>{label}</ThemedText>
    </BusyContent>
  </Pressable>
);

/**
 * Two buttons side by side need 2 × 120 + 8 gap + 2 × 4 padding = 256 points. A 320 point window
 * less the card's margins of 16 leaves 288, so the inset may be up to 16 on each side. The dock's
 * box-none lets touches beside the bar through to what lies below.
 */
const styles = StyleSheet.create({
  card: {
    flexGrow: 1,
    marginHorizontal: 16,
    gap: 6,
  },
  model: {
    fontSize: 14,
    lineHeight: 20,
    fontWeight: '600',
    color: designTokens.TEXT_COLOR_SECONDARY,
  },
  scene: { flexGrow: 1 },
  picture: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
  fitting: { maxWidth: '100%', maxHeight: '100%' },
  dock: { position: 'absolute', bottom: 0, alignItems: 'center', pointerEvents: 'box-none' },
  bar: {
    maxWidth: '100%',
    marginBottom: 8,
    // Leaves room for two buttons on the narrowest phones.
    padding: 4,
    flexDirection: 'row',
    gap: 8,
    borderRadius: 24,
    backgroundColor: 'rgba(255, 255, 255, 0.92)',
    ...HOME_PRIMARY_CARD_SHADOW_STYLE,
  },
  column: { flexDirection: 'column' },
  button: {
    flexGrow: 1,
    flexShrink: 1,
    minWidth: 120,
    minHeight: 40,
    paddingHorizontal: 8,
    paddingVertical: 5,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderRadius: 20,
  },
  content: { flexDirection: 'row', alignItems: 'center', gap: 5 },
  pressed: { opacity: 0.85 },
  disabled: { opacity: 0.5 },
  label: { flexShrink: 1, fontSize: 12, lineHeight: 16, fontWeight: '600', textAlign: 'center' },
});
