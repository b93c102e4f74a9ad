import { StyleSheet, View } from 'react-native';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { useAppTranslation } from '@/locales';
import type { RecordMapMode } from './mode';
import type { RecordMapDraft } from './record-map';

interface RecordingCardsProps {
  mode: RecordMapMode;
  draft: RecordMapDraft;
  isRecording: boolean;
  /** The robot has found no charging pile. */
  hasNoPile: boolean;
  /** An extension is recorded; the robot has closed its loop. */
  isMerging: boolean;
  isMerged: boolean;
}

/** Over the map: how often it has been reported, and how it stands with an extension. */
export function RecordingCards({
  mode,
  draft,
  isRecording,
  hasNoPile,
  isMerging,
  isMerged,
}: RecordingCardsProps) {
  const { t } = useAppTranslation();
  const pushCount = mode.usePushCount(isRecording, draft);
  return (
    <View style={styles.cards}>
      {hasNoPile ? (
        <View accessibilityLiveRegion="polite" style={[styles.card, styles.alert]}>
          <ThemedText style={[styles.text, styles.onRed]}>
            {t('t_no_charging_pile_is_detected_please_move_the_robot_to_the_charging_pile')}
          </ThemedText>
        </View>
      ) : (
        <View style={styles.card}>
          <ThemedText style={styles.text}>{`${t('t_push_time')}：${pushCount}`}</ThemedText>
        </View>
      )}
      {isMerging && (
        <View accessibilityLiveRegion="polite" style={[styles.card, styles.tip]}>
          <ThemedText style={styles.text}>
            {t(isMerged ? 't_map_is_merged' : 't_map_is_merging')}
          </ThemedText>
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  cards: {
    position: 'absolute',
    top: 12,
    left: 12,
    right: 12,
    gap: 8,
    alignItems: 'flex-start',
    pointerEvents: 'none',
  },
  card: {
    paddingHorizontal: 12,
    paddingVertical: 8,
    borderRadius: 12,
    backgroundColor: '#FFFFFF',
    boxShadow: '0 2px 6px rgba(17, 24, 39, 0.12)',
  },
  alert: { alignSelf: 'stretch', backgroundColor: designTokens.TEXT_COLOR_DANGER },
  tip: { alignSelf: 'center' },
  text: { fontSize: 14, lineHeight: 20, fontWeight: '600', color: '#111827' },
  onRed: { color: '#FFFFFF', textAlign: 'center' },
});
