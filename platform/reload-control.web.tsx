/*
 * Lays a round reload button over a list, where a phone has the pull. The list arrives as
 * `children` and is cloned with an empty view behind its own content, while the remaining props go
 * to `ReloadButton`, which can also be used alone.
 */
import { cloneElement, isValidElement, type PropsWithChildren } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useSpokenLabels } from '@/locales/spoken-labels';
import type { ReloadControlProps } from './reload-control';

/** A browser's list lies inside this element and can't be pulled down: a button reloads it. */
export const ReloadControl = ({ children, ...button }: ReloadControlProps) => (
  <View style={styles.fill}>
    {isValidElement<PropsWithChildren>(children)
      ? // The last row can be scrolled clear of the button.
        cloneElement(children, {}, children.props.children, <View style={styles.room} />)
      : children}
    <ReloadButton {...button} />
  </View>
);

/**
 * Keeps no state: `refreshing` dims and disables it during any reload, whoever began it, so the
 * caller has to set it back when the reload ends. It places itself in the bottom right corner of
 * the view around it.
 */
export function ReloadButton({
  refreshing,
  onReload,
}: Pick<ReloadControlProps, 'refreshing' | 'onReload'>) {
  const spoken = useSpokenLabels();
  return (
    <Pressable
      role="button"
      aria-label={spoken('reload')}
      aria-busy={refreshing}
      disabled={refreshing}
      onPress={onReload}
      style={[styles.button, refreshing && styles.busy]}
    >
      <Text style={styles.arrow}>↻</Text>
    </Pressable>
  );
}

/**
 * The `room` of 76 is the button's height of 44, its distance of 16 from the bottom and another 16
 * above it. Change them together.
 */
const styles = StyleSheet.create({
  fill: { flexGrow: 1, flexShrink: 1 },
  room: { height: 76 },
  button: {
    position: 'absolute',
    right: 16,
    bottom: 16,
    width: 44,
    height: 44,
    borderRadius: 22,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: '#FFFFFF',
    boxShadow: '0 2px 8px rgba(0, 0, 0, 0.2)',
  },
  busy: { opacity: 0.5 },
  arrow: { fontSize: 22, lineHeight: 26, color: '#3978F6' },
});
