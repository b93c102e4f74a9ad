import { type Ref, useImperativeHandle } from 'react';
import {
  // biome-ignore lint/style/noRestrictedImports: this is what all others take in its place
  Pressable as PlainPressable,
  type PressableProps as PlainPressableProps,
  type View,
} from 'react-native';
import { usePressRule } from './use-press-rule';

export interface PressableProps extends PlainPressableProps {
  ref?: Ref<View>;
  /** Each press counts, whatever lay there before: it stops something, or leads back. */
  always?: boolean;
}

/**
 * What can be pressed. Whoever presses one spot several times means what lay there at first: a button
 * that has come there meanwhile takes no press. With another `accessibilityLabel` it is another one;
 * one that gets another meaning without that needs another `key`.
 */
export function Pressable({ ref, always, onPress, ...props }: PressableProps) {
  const { heard, isMeant } = usePressRule(props.accessibilityLabel);
  useImperativeHandle(ref, () => heard.ref.current!);
  return (
    <PlainPressable
      {...props}
      {...heard}
      onPress={onPress && ((event) => isMeant(always) && onPress(event))}
    />
  );
}
