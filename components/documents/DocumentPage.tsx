import Ionicons from '@expo/vector-icons/Ionicons';
import { useEffect, useEffectEvent, useState } from 'react';
import { ActivityIndicator, Pressable, StyleSheet, View } from 'react-native';
import { getPrivateApi, getUseragreementApi } from '@/api/document';
import { CommonPage } from '@/components/page/CommonPage';
import { NavBar } from '@/components/page/NavBar';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { logFailure } from '@/lib/log';
import { useAppTranslation } from '@/locales';
import { HtmlView } from '@/platform/web-view';
import { buildProtocolHtml } from './protocol-html';

/** The user agreement, or the privacy policy. */
export type AgreementType = 'user' | 'privacy';

interface DocumentPageProps {
  type: AgreementType;
  failureLog: string;
  onFailed?: () => void;
  /** What the back button does instead of leaving the screen. */
  onBack?: () => void;
  canReload?: boolean;
  /** Keeps the page on show, under a veil, while it is loaded anew. */
  veiled?: boolean;
}

/** A document that the server keeps, in the language of the app. */
export function DocumentPage({
  type,
  failureLog,
  onFailed,
  onBack,
  canReload = false,
  veiled = false,
}: DocumentPageProps) {
  const { t, currentLanguage } = useAppTranslation();
  const [html, setHtml] = useState('');
  const [state, setState] = useState<'loading' | 'failed' | 'ready'>('loading');
  const [reloads, setReloads] = useState(0);
  const title = t(type === 'user' ? 't_user_protocol' : 't_privacy_policy');
  const reload = () => setReloads(reloads + 1);
  const fail = useEffectEvent(() => {
    setState('failed');
    onFailed?.();
  });

  // biome-ignore lint/correctness/useExhaustiveDependencies: a reload loads anew
  useEffect(() => {
    let current = true;
    setState('loading');
    const load = type === 'user' ? getUseragreementApi : getPrivateApi;
    load(currentLanguage)
      .then((text) => {
        if (!current) return;
        setHtml(buildProtocolHtml(text));
        setState('ready');
      })
      .catch((error) => {
        logFailure(failureLog, error);
        if (current) fail();
      });
    return () => {
      current = false;
    };
  }, [type, currentLanguage, reloads]);

  const loading = state === 'loading';
  return (
    <CommonPage dismissKeyboardOnPress={false}>
      <NavBar title={title} onBack={onBack} />
      <View style={styles.content}>
        {html !== '' && (state === 'ready' || (loading && veiled)) && (
          <HtmlView
            html={html}
            label={title}
            refreshing={loading}
            onReload={canReload ? reload : undefined}
          />
        )}
        {loading && (
          <View style={[styles.middle, styles.veil]}>
            <ActivityIndicator size="large" color="#007AFF" />
          </View>
        )}
        {state === 'failed' && (
          <Pressable
            accessibilityRole="button"
            accessibilityLabel={t('t_message_alert_load_failed')}
            onPress={reload}
            style={fading(styles.middle)}
          >
            <Ionicons name="refresh" size={28} color="#646566" />
            <ThemedText style={styles.failure}>{t('t_message_alert_load_failed')}</ThemedText>
          </Pressable>
        )}
      </View>
    </CommonPage>
  );
}

const styles = StyleSheet.create({
  content: { flex: 1 },
  middle: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 8, padding: 24 },
  veil: { ...StyleSheet.absoluteFill, backgroundColor: 'rgba(255, 255, 255, 0.7)' },
  failure: { fontSize: 14, lineHeight: 20, textAlign: 'center', color: '#646566' },
});
