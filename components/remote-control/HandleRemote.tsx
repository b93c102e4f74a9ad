import Ionicons from '@expo/vector-icons/Ionicons';
import { useNavigation } from 'expo-router';
import { memo, useCallback, useEffect, useLayoutEffect, useMemo, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { GestureDetector } from 'react-native-gesture-handler';
import Animated, { interpolate, interpolateColor, useAnimatedStyle } from 'react-native-reanimated';
import type { EventEmitter } from '@/lib/emitter';
import { useSpokenLabels } from '@/locales/spoken-labels';
import { onForeground } from '@/platform/foreground';
import { createDrive, type DriveSettings } from './drive';
import { createDrag, createKnob, springBack } from './knob';

export interface JoystickSettings extends Partial<Omit<DriveSettings, 'travelRadius'>> {
  /** Diameter of the ring in px. */
  size?: number;
}

interface HandleRemoteProps extends JoystickSettings {
  sendCommand: DriveSettings['sendCommand'];
  disabled: boolean;
  /** Over which the commands go. */
  channel: EventEmitter;
}

const ARROW_SIZE = 24;
const ARROWS = [
  ['chevron-up', 'top'],
  ['chevron-down', 'bottom'],
  ['chevron-back', 'left'],
  ['chevron-forward', 'right'],
] as const;

/** The joystick. However a drive ends, the robot is told to stop. */
export const HandleRemote = memo(
  ({
    size = 200,
    maxSpeed = 0.4,
    maxAngle = 0.8,
    throttleMs = 800,
    sendCommand,
    disabled,
    channel,
  }: HandleRemoteProps) => {
    const label = useSpokenLabels();
    const knobSize = Math.round(size * 0.26);
    const travelRadius = size * 0.34;
    const dragRadius = size * 0.5;
    /** The knob can be dragged over the ring's edge. */
    const overflow = knobSize * 0.62;
    const middle = overflow + size / 2;

    const settings = useRef({ travelRadius, maxSpeed, maxAngle, throttleMs, sendCommand });
    useLayoutEffect(() => {
      settings.current = { travelRadius, maxSpeed, maxAngle, throttleMs, sendCommand };
    });
    const [drive] = useState(() => createDrive(() => settings.current));
    const [knob] = useState(createKnob);
    const { x, y, strength, ringScale } = knob;
    const turn = useRef(0);

    /** Ends the drive, though the finger may still be down: only a new touch takes the knob again. */
    const interrupt = useCallback(() => {
      drive.release();
      turn.current += 1;
      knob.turn.set(turn.current);
      springBack(knob);
    }, [drive, knob]);

    const drag = useMemo(
      () =>
        createDrag(
          knob,
          { knobSize, middle, travelRadius, dragRadius },
          drive,
          (inTurn) => inTurn === turn.current,
        ).enabled(!disabled),
      [knob, knobSize, middle, travelRadius, dragRadius, drive, disabled],
    );

    useLayoutEffect(() => {
      if (disabled) interrupt();
    }, [disabled, interrupt]);
    useLayoutEffect(() => interrupt, [interrupt]);
    // Nobody may drive a robot that he doesn't see.
    const navigation = useNavigation();
    useEffect(() => navigation.addListener('blur', interrupt), [navigation, interrupt]);
    useEffect(() => onForeground((inForeground) => !inForeground && interrupt()), [interrupt]);
    useEffect(() => channel.on('closing', interrupt), [channel, interrupt]);
    // The robot stands by then, and must not set off by itself once it is in reach again.
    useEffect(() => channel.on('close', interrupt), [channel, interrupt]);

    const ring = useAnimatedStyle(() => ({
      transform: [{ scale: ringScale.get() }],
      borderColor: interpolateColor(strength.get(), [0, 1], ['#BFDBFE', '#3B82F6']),
      backgroundColor: interpolateColor(strength.get(), [0, 1], ['#EFF6FF', '#DBEAFE']),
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
          accessible
          accessibilityLabel={label('joystick')}
          accessibilityState={{ disabled }}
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
                color="#3B82F6"
                style={[styles.arrow, { [side]: size * 0.18 - ARROW_SIZE / 2 }]}
              />
            ))}
            <Animated.View style={[styles.centre, styles.knob, circle(knobSize), moved]}>
              <Ionicons name="radio-button-on" size={16} color="#3B82F6" />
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
    backgroundColor: '#FFFFFF',
  },
  arrow: { position: 'absolute', opacity: 0.72 },
  knob: { borderWidth: 2, borderColor: '#3B82F6', backgroundColor: '#FFFFFF' },
});
