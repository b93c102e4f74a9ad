import { Pressable, StyleSheet, Text, View } from 'react-native';
import { useSpokenLabels } from '@/locales/spoken-labels';
import type { HtmlViewProps } from './web-view';

/** A frame can't be pulled down: a button reloads it. */
export function HtmlView({ html, label, refreshing, onReload }: HtmlViewProps) {
  const spoken = useSpokenLabels();
  return (
    <View style={styles.fill}>
      <iframe sandbox="" srcDoc={html} title={label} style={frame} />
      {onReload && (
        <Pressable
          role="button"
          aria-label={spoken('reload')}
          disabled={refreshing}
          onPress={onReload}
          style={styles.reload}
        >
          <Text style={styles.arrow}>↻</Text>
        </Pressable>
      )}
    </View>
  );
}

const frame = { border: 0, width: '100%', height: '100%' };

const styles = StyleSheet.create({
  fill: { flex: 1 },
  reload: {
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
  arrow: { fontSize: 22, lineHeight: 26, color: '#3978F6' },
});
