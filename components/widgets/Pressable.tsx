import { type Ref, useImperativeHandle, useRef, useState } from 'react';
import {
  // biome-ignore lint/style/noRestrictedImports: this is what all others take in its place
  Pressable as PlainPressable,
  type PressableProps as PlainPressableProps,
  type View,
} from 'react-native';
import { touchListeners } from '@/platform/touches';
import { counts, hearTouch, type TouchedButton } from './press-rule';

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
  const [button] = useState<TouchedButton>(() => ({
    since: performance.now(),
    place: () => view.current?.getBoundingClientRect(),
  }));
  return (
    <PlainPressable
      {...props}
      {...touchListeners({ begin: (touch) => !disabled && hearTouch(touch, button) })}
      ref={view}
      disabled={disabled}
      onPress={onPress && ((event) => (counts(button) || always) && onPress(event))}
    />
  );
}
