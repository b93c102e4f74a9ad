import Ionicons from '@expo/vector-icons/Ionicons';
import { useNavigation } from 'expo-router';
import { memo, useCallback, useEffect, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { Dimensions, StyleSheet, View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import Animated, { interpolate, interpolateColor, useAnimatedStyle } from 'react-native-reanimated';
import { onRobotNews } from '@/components/robot/known';
import { haltOf, links, type Scope } from '@/components/robot/links';
import { isStop } from '@/components/robot/steering';
import { colors } from '@/components/theme/colors';
import { hearDrag } from '@/components/widgets/press-rule';
import { useSpokenLabels } from '@/locales/spoken-labels';
import { onCovered } from '@/platform/back';
import { onForeground } from '@/platform/foreground';
import { createDrive, type DriveSettings } from './drive';
import { createDrag, createKnob, getJoystickMetrics, JOYSTICK_SIZE, springBack } from './knob';

export interface JoystickSettings extends Partial<Omit<DriveSettings, 'travelRadius'>> {
  /** Diameter of the ring in px. */
  size?: number;
}

interface HandleRemoteProps extends JoystickSettings {
  sendCommand: DriveSettings['sendCommand'];
  disabled: boolean;
  /** The way to the robot that is driven. */
  scope: Scope;
}

/** A robot that has heard nothing for so long stands, and must not set off by itself. */
const STANDS_MS = 2400;

const ARROW_SIZE = 24;
const ARROWS = [
  ['chevron-up', 'top'],
  ['chevron-down', 'bottom'],
  ['chevron-back', 'left'],
  ['chevron-forward', 'right'],
] as const;

/** The ring's edge and its fill at rest, and the signs on it. */
const BLUE = ['#BFDBFE', '#EFF6FF', '#3B82F6'] as const;
const GREY = ['#9CA3AF', colors.border, colors.grey] as const;

/** The joystick. However a drive ends, the robot is told to stop. */
export const HandleRemote = memo(
  ({
    size = JOYSTICK_SIZE,
    maxSpeed = 0.4,
    maxAngle = 0.8,
    throttleMs = 800,
    sendCommand,
    disabled,
    scope,
  }: HandleRemoteProps) => {
    const label = useSpokenLabels();
    const { knobSize, travelRadius, dragRadius, overflow } = getJoystickMetrics(size);

    const settings = useRef<DriveSettings & { disabled: boolean }>(undefined);
    const [drive] = useState(() => createDrive(() => settings.current!));
    const [knob] = useState(createKnob);
    const { x, y, strength, ringScale } = knob;
    const turn = useRef(0);

    /** Takes the knob from a finger that may still be down: only a new touch holds it again. */
    const letGo = useCallback(() => {
      turn.current += 1;
      knob.turn.set(turn.current);
      springBack(knob);
    }, [knob]);
    const interrupt = useCallback(() => {
      drive.release();
      letGo();
    }, [drive, letGo]);

    useLayoutEffect(() => {
      const { channel } = links[scope];
      settings.current = {
        travelRadius,
        maxSpeed,
        maxAngle,
        throttleMs,
        disabled,
        sendCommand(command) {
          if (isStop(command)) return sendCommand(command);
          // What goes into a dead line comes out once it lives again.
          if (channel.unansweredMs > STANDS_MS) return interrupt();
          sendCommand(command);
          channel.ask();
        },
      };
    });

    const area = useRef<View>(null);
    const endDrag = useRef<(isDown: boolean) => void>(undefined);
    const [fingers] = useState(() => ({
      // On a phone a touch may come before the gesture hears that it is disabled.
      mayHold: (inTurn: number) => inTurn === turn.current && !settings.current?.disabled,
      begin() {
        endDrag.current = area.current ? hearDrag(area.current.getBoundingClientRect()) : undefined;
      },
      end(isDown: boolean) {
        endDrag.current?.(isDown);
        endDrag.current = undefined;
      },
    }));
    const drag = useMemo(
      () => createDrag(knob, size, drive, fingers).enabled(!disabled),
      [knob, size, drive, fingers, disabled],
    );
    // Under the finger other buttons may come now.
    useLayoutEffect(() => () => fingers.end(true), [fingers]);

    useLayoutEffect(() => {
      if (disabled) interrupt();
    }, [disabled, interrupt]);
    useLayoutEffect(() => interrupt, [interrupt]);
    const navigation = useNavigation();
    useEffect(() => {
      const { channel } = links[scope];
      const undo = [
        // Nobody may drive a robot that he doesn't see.
        navigation.addListener('blur', interrupt),
        onForeground((inForeground) => !inForeground && interrupt()),
        onCovered(interrupt),
        // It may have moved away from a finger that lies still.
        Dimensions.addEventListener('change', interrupt).remove,
        // A robot that has been stopped, or out of reach, must not set off by itself.
        onRobotNews(scope, haltOf, interrupt),
        channel.on('closing', interrupt),
        // The robot may not have heard the stop.
        channel.hurry(0),
        channel.on('open', () => {
          drive.halt();
          letGo();
        }),
      ];
      return () => {
        for (const stopListening of undo) stopListening();
      };
    }, [navigation, scope, drive, interrupt, letGo]);

    const [edge, fill, sign] = disabled ? GREY : BLUE;
    const ring = useAnimatedStyle(() => ({
      transform: [{ scale: ringScale.get() }],
      borderColor: interpolateColor(strength.get(), [0, 1], [edge, '#3B82F6']),
      backgroundColor: interpolateColor(strength.get(), [0, 1], [fill, '#DBEAFE']),
    }));
    const glowSize = Math.round(size * 0.18);
    const orbit = size * 0.36;
    // A spring that comes back swings beyond its rest.
    const glow = useAnimatedStyle(() => ({
      opacity: interpolate(strength.get(), [0, 0.1, 1], [0, 0.22, 0.62], 'clamp'),
      transform: [
        { translateX: (x.get() / dragRadius) * orbit },
        { translateY: (y.get() / dragRadius) * orbit },
        { scale: interpolate(strength.get(), [0, 1], [0.82, 1.06], 'clamp') },
      ],
    }));
    const moved = useAnimatedStyle(() => ({
      transform: [
        { translateX: x.get() },
        { translateY: y.get() },
        { scale: interpolate(strength.get(), [0, 1], [1, 1.08], 'clamp') },
      ],
    }));

    return (
      <GestureDetector gesture={drag}>
        <View
          ref={area}
          accessible
          accessibilityLabel={label('joystick')}
          aria-disabled={disabled}
          // A mouse tells of its first button only once the others are up, too.
          onPointerMove={({ nativeEvent }) => nativeEvent.buttons > 1 && interrupt()}
          style={[styles.area, { padding: overflow }]}
        >
          <View style={[styles.centre, circle(size), disabled && styles.disabled]}>
            <Animated.View style={[styles.ring, circle(size), ring]} />
            <Animated.View style={[styles.glow, circle(glowSize), glow]} />
            {ARROWS.map(([name, side]) => (
              <Ionicons
                key={name}
                name={name}
                size={ARROW_SIZE}
                color={sign}
                style={[styles.arrow, { [side]: size * 0.18 - ARROW_SIZE / 2 }]}
              />
            ))}
            <Animated.View
              style={[styles.centre, styles.knob, { borderColor: sign }, circle(knobSize), moved]}
            >
              <Ionicons name="radio-button-on" size={16} color={sign} />
            </Animated.View>
          </View>
        </View>
      </GestureDetector>
    );
  },
);

const circle = (size: number) => ({ width: size, height: size, borderRadius: size / 2 });

const styles = StyleSheet.create({
  area: { alignSelf: 'center' },
  centre: { alignItems: 'center', justifyContent: 'center' },
  disabled: { opacity: 0.55 },
  ring: { position: 'absolute', borderWidth: 2 },
  glow: {
    position: 'absolute',
    borderWidth: 1,
    borderColor: '#BFDBFE',
    backgroundColor: colors.white,
  },
  arrow: { position: 'absolute', opacity: 0.72 },
  knob: { borderWidth: 2, backgroundColor: colors.white },
});
