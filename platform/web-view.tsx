import { useState } from 'react';
import { ScrollView } from 'react-native';
import { WebView } from 'react-native-webview';
import { ReloadControl } from './reload-control';

export interface HtmlViewProps {
  /** A complete page. Its scripts do not run, and it has no part in the app's origin. */
  html: string;
  /** What the page is, for screen readers. */
  label: string;
  refreshing?: boolean;
  /** With it, pulling the page down asks for a reload. */
  onReload?: () => void;
}

export function HtmlView({ html, label, refreshing = false, onReload }: HtmlViewProps) {
  const [atTop, setAtTop] = useState(true);
  const page = (
    <WebView
      source={{ html }}
      javaScriptEnabled={false}
      originWhitelist={['*']}
      nestedScrollEnabled
      showsVerticalScrollIndicator={false}
      // Else the page would take the pull for itself.
      bounces={!onReload}
      onScroll={({ nativeEvent }) => setAtTop(nativeEvent.contentOffset.y <= 0)}
      accessibilityLabel={label}
    />
  );
  if (!onReload) return page;
  return (
    <ScrollView
      contentContainerStyle={{ flex: 1 }}
      refreshControl={<ReloadControl enabled={atTop} refreshing={refreshing} onReload={onReload} />}
    >
      {page}
    </ScrollView>
  );
}
