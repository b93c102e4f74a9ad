import { StyleSheet, View } from 'react-native';
import { ReloadButton } from './reload-control.web';
import type { HtmlViewProps } from './web-view';

/** A frame can't be pulled down: a button reloads it. */
export const HtmlView = ({ html, label, refreshing = false, onReload }: HtmlViewProps) => (
  <View style={styles.fill}>
    <iframe sandbox={POPUPS} srcDoc={linksToNewTabs(html)} title={label} style={frame} />
    {onReload && <ReloadButton refreshing={refreshing} onReload={onReload} />}
  </View>
);

const POPUPS = 'allow-popups allow-popups-to-escape-sandbox';

/** Links to a place in the page stay as they are. */
const linksToNewTabs = (html: string) =>
  html.replace(/<a(?=\s[^>]*href\s*=\s*["']?[^"'#\s])/gi, '<a target="_blank" rel="noreferrer"');

const frame = { border: 0, width: '100%', height: '100%' };

const styles = StyleSheet.create({ fill: { flex: 1 } });
