/*
 * Loads one of two server documents and shows it as HTML under a bar with its title. The type
 * picks both the title and the request, and the language of the app goes along with the request.
 * The text passes through buildProtocolHtml before it reaches the page state, which then drives
 * the state panel, the HTML view and the veil.
 */
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { getPrivateApi, getUseragreementApi } from '@/api/document';
import { CommonPage } from '@/components/page/CommonPage';
import { NavBar } from '@/components/page/NavBar';
import { StatePanel } from '@/components/page/StatePanel';
import { useLoad } from '@/components/page/use-load';
import { useAppTranslation } from '@/locales';
import { HtmlView } from '@/platform/web-view';
import type { AgreementType } from './agreement';
import { buildProtocolHtml } from './protocol-html';

interface DocumentPageProps {
  type: AgreementType;
  failureLog: string;
  /** What the back button does instead of leaving the screen. */
  onBack?: () => void;
  /**
   * Without it HtmlView gets no onReload.
   */
  canReload?: boolean;
}

/** A document that the server keeps, in the language of the app. */
export function DocumentPage({ type, failureLog, onBack, canReload = false }: DocumentPageProps) {
  const { t, currentLanguage } = useAppTranslation();
  const title = t(type === 'user' ? 't_user_protocol' : 't_privacy_policy');
  const load = type === 'user' ? getUseragreementApi : getPrivateApi;
  // The conversion is part of the load, so page.data is a whole page already. An empty document
  // also becomes a page with a head, so the check of page.data below still lets it through.
  const page = useLoad(
    () => load(currentLanguage).then(buildProtocolHtml),
    [type, currentLanguage],
    { log: failureLog },
  );

  // The veil comes after HtmlView and fills the content alone: the old text stays mounted below it
  // during a reload, and the bar stays free.
  return (
    <CommonPage dismissKeyboardOnPress={false}>
      <NavBar title={title} onBack={onBack} />
      <View style={styles.content}>
        <StatePanel of={page} />
        {page.data && (
          <HtmlView
            html={page.data}
            label={title}
            refreshing={page.reloading}
            onReload={canReload ? page.reload : undefined}
          />
        )}
        {page.reloading && (
          <View style={styles.veil}>
            <ActivityIndicator size="large" color="#007AFF" />
          </View>
        )}
      </View>
    </CommonPage>
  );
}

const styles = StyleSheet.create({
  content: { flex: 1 },
  veil: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(255, 255, 255, 0.7)',
  },
});
