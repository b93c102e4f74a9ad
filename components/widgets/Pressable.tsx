import { type Ref, useImperativeHandle, useRef } from 'react';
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
 * that has come there meanwhile takes no press. One that gets another meaning needs another `key`.
 */
export function Pressable({ ref, always = false, onPress, disabled, ...props }: PressableProps) {
  const view = useRef<View>(null);
  useImperativeHandle(ref, () => view.current!);
  const { touches, pressCounts } = usePressRule(view, disabled === true);
  return (
    <PlainPressable
      {...props}
      {...touches}
      ref={view}
      disabled={disabled}
      onPress={onPress && ((event) => (pressCounts() || always) && onPress(event))}
    />
  );
}
