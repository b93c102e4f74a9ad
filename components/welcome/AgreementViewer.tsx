import { useEffect, useState } from 'react';
import { ActivityIndicator, Pressable, StyleSheet, Text, View } from 'react-native';
import { getPrivateApi, getUseragreementApi } from '@/api/document';
import { CommonPage } from '@/components/page/CommonPage';
import { NavBar } from '@/components/page/NavBar';
import { logFailure } from '@/lib/log';
import { useAppTranslation } from '@/locales';
import { HtmlView } from '@/platform/web-view';
import type { AgreementType } from './agreement';
import { buildProtocolHtml } from './protocol-html';

interface AgreementViewerProps {
  type: AgreementType;
  onClose: () => void;
}

export function AgreementViewer({ type, onClose }: AgreementViewerProps) {
  const { t, currentLanguage } = useAppTranslation();
  const [page, setPage] = useState<string | null>(null);
  const [failed, setFailed] = useState(false);
  const [retries, setRetries] = useState(0);
  const title = t(type === 'user' ? 't_user_protocol' : 't_privacy_policy');

  // biome-ignore lint/correctness/useExhaustiveDependencies: a retry loads anew
  useEffect(() => {
    let current = true;
    setPage(null);
    setFailed(false);
    const load = type === 'user' ? getUseragreementApi : getPrivateApi;
    load(currentLanguage).then(
      (text) => current && setPage(buildProtocolHtml(text)),
      (error) => {
        logFailure('load agreement content failed', error);
        if (current) setFailed(true);
      },
    );
    return () => {
      current = false;
    };
  }, [type, currentLanguage, retries]);

  return (
    <CommonPage dismissKeyboardOnPress={false}>
      <NavBar title={title} onBack={onClose} />
      {page !== null && <HtmlView html={page} label={title} />}
      {failed && (
        <Pressable
          accessibilityRole="button"
          onPress={() => setRetries(retries + 1)}
          style={styles.middle}
        >
          <Text style={styles.failure}>{t('t_message_alert_load_failed')}</Text>
        </Pressable>
      )}
      {page === null && !failed && (
        <View style={styles.middle}>
          <ActivityIndicator size="large" color="#007AFF" />
        </View>
      )}
    </CommonPage>
  );
}

const styles = StyleSheet.create({
  middle: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: 24 },
  failure: { fontSize: 14, textAlign: 'center', color: '#646566' },
});
