import { useState } from 'react';
import { Linking, Platform, ScrollView } from 'react-native';
import { WebView } from 'react-native-webview';
import { logFailure } from '@/lib/log';
import { ReloadControl } from './reload-control';

export interface HtmlViewProps {
  /** A complete page. Its scripts do not run, and it has no part in the app's origin. */
  html: string;
  /** What the page is, for screen readers. */
  label: string;
  refreshing?: boolean;
  /** With it, pulling the page down asks for a reload. */
  onReload?: () => Promise<unknown>;
}

interface PageRequest {
  url: string;
  isTopFrame?: boolean;
  navigationType?: string;
}

/** What the system may open for a page. Any other address could start an app that does as it says. */
const OPENED_BY_SYSTEM = /^(https?|mailto|tel):/i;

function openBySystem(url: string) {
  if (!OPENED_BY_SYSTEM.test(url)) return;
  Linking.openURL(url).catch((error) => logFailure('[link]', error));
}

/**
 * The page itself and the frames in it do; a tapped link opens where the system opens its like. Android
 * asks about links alone, and names nothing but their address. An iPhone also asks about what the page
 * does by itself.
 */
function staysInPage({ url, isTopFrame = true, navigationType }: PageRequest) {
  if (url.startsWith('about:') || !isTopFrame) return true;
  if (Platform.OS === 'android' || navigationType === 'click') openBySystem(url);
  return false;
}

export function HtmlView({ html, label, refreshing = false, onReload }: HtmlViewProps) {
  const [atTop, setAtTop] = useState(true);
  const page = (
    <WebView
      source={{ html }}
      javaScriptEnabled={false}
      originWhitelist={['*']}
      onShouldStartLoadWithRequest={staysInPage}
      // An iPhone doesn't tell above which links want a window of their own.
      onOpenWindow={({ nativeEvent }) => openBySystem(nativeEvent.targetUrl)}
      // Else Android opens some links without asking.
      setSupportMultipleWindows={false}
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
