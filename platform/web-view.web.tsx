import { StyleSheet, View } from 'react-native';
import { ReloadButton } from './reload-control.web';
import type { HtmlViewProps } from './web-view';

/** A frame can't be pulled down: a button reloads it. */
export const HtmlView = ({ html, label, refreshing = false, onReload }: HtmlViewProps) => (
  <View style={styles.fill}>
    <iframe sandbox="" srcDoc={html} title={label} style={frame} />
    {onReload && <ReloadButton refreshing={refreshing} onReload={onReload} />}
  </View>
);

const frame = { border: 0, width: '100%', height: '100%' };

const styles = StyleSheet.create({ fill: { flex: 1 } });
