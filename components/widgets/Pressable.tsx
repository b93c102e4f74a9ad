import { type Ref, useImperativeHandle } from 'react';
import {
  // biome-ignore lint/style/noRestrictedImports: this is what all others take in its place
  Pressable as PlainPressable,
  type PressableProps as PlainPressableProps,
  type View,
} from 'react-native';
import { isByTouch } from '@/platform/touches';
import { usePressRule } from './use-press-rule';

export interface PressableProps extends PlainPressableProps {
  ref?: Ref<View>;
  /** Each press counts, whatever lay there before: it stops something, or leads back. */
  always?: boolean;
  /** The same from so many ms after the last touch on. */
  alwaysAfter?: number;
  /**
   * It sets a robot going, or ends a recording: no touch counts in its first 0.5 s. "at rest": nor do those that
   * follow such a one without a rest, for they are meant for the stop in whose place it has come.
   */
  onceSeen?: boolean | 'at rest';
  /** With another one it is another button; else its `accessibilityLabel` says so. */
  meaning?: string;
}

/**
 * What can be pressed. Whoever presses one spot several times means what lay there at first: a button
 * that has come there meanwhile takes no press.
 */
export function Pressable({
  ref,
  always,
  alwaysAfter = always ? 0 : undefined,
  onceSeen,
  meaning,
  onPress,
  ...props
}: PressableProps) {
  const { heard, isMeant } = usePressRule(meaning ?? props.accessibilityLabel, onceSeen);
  useImperativeHandle(ref, () => heard.ref.current!);
  return (
    <PlainPressable
      {...props}
      {...heard}
      onPress={
        onPress && ((event) => (!isByTouch(event) || isMeant(alwaysAfter)) && onPress(event))
      }
    />
  );
}
