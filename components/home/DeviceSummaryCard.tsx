/*
 * The summary of the robot on the home page: battery, signal and map name in the upper row, the
 * robot's state and the way to its task details in the lower. The values come straight from the
 * robot store, while the parent passes just the two handlers. Battery and signal are components
 * with subscriptions of their own, so a new charge or signal level need not redraw the whole card.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { colors } from '@/components/theme/colors';
import { useLargeLetters } from '@/components/theme/letters';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { Chevron } from '@/components/widgets/ListRow';
import { Pressable } from '@/components/widgets/Pressable';
import { CellularSignalIcon, WifiSignalIcon } from '@/components/widgets/SignalStrengthIcon';
import { getRobotStateTranslationKey } from '@/config/robot-states';
import { toSafeNumber } from '@/lib/values';
import { useAppTranslation } from '@/locales';
import { useHasReported, useLocaleRobotStore } from '@/stores/locale';
import { BatteryIndicator } from './BatteryIndicator';
import { HOME_PRIMARY_CARD_SHADOW_STYLE } from './layout';

/**
 * The card is memoized, so the parent should pass the same functions from one render to the next;
 * new ones would redraw it each time.
 */
interface DeviceSummaryCardProps {
  onOpenMap: () => void;
  onEnterRealtime: () => void;
}

export const DeviceSummaryCard = memo(function DeviceSummaryCard({
  onOpenMap,
  onEnterRealtime,
}: DeviceSummaryCardProps) {
  const { t } = useAppTranslation();
  const mapName = useLocaleRobotStore(({ baseInfo }) => baseInfo.robotMapName);
  const state = useLocaleRobotStore(({ realtime }) => realtime.robotState);
  // Until the robot has reported, the state in the store says nothing about it, so "--" is shown
  // in place of a state's name.
  const hasReported = useHasReported();
  // The map normally has a basis of zero and so never asks for a line of its own. With large
  // letters its basis is its natural width, and in a row that may wrap it moves down when it
  // doesn't fit; the left margin goes, too.
  const isLarge = useLargeLetters();
  return (
    <View style={styles.card}>
      <View style={[styles.row, isLarge && styles.wrapping]}>
        <Battery />
        <Signal />
        <View style={[styles.map, isLarge && styles.whole]}>
          <Ionicons name="map-outline" size={18} color={designTokens.TEXT_COLOR_SECONDARY} />
          <ThemedText numberOfLines={2} isFramed style={styles.mapName}>
            {mapName}
          </ThemedText>
          <Pressable
            accessibilityRole="button"
            accessibilityLabel={t('t_map_manage')}
            hitSlop={8}
            onPress={onOpenMap}
            style={fading(styles.mapButton)}
          >
            <Ionicons name="layers-outline" size={18} color={designTokens.TEXT_COLOR_PRIMARY} />
          </Pressable>
        </View>
      </View>
      <View style={styles.stateRow}>
        <ThemedText accessibilityLiveRegion="polite" isFramed style={styles.state}>
          {hasReported ? t(getRobotStateTranslationKey(state)) : '--'}
        </ThemedText>
        <Pressable
          accessibilityRole="button"
          onPress={onEnterRealtime}
          style={fading(styles.realtime)}
        >
          <ThemedText style={styles.realtimeText}>{t('t_task_detail')}</ThemedText>
          <Chevron />
        </Pressable>
      </View>
    </View>
  );
});

/**
 * Passes a missing chassis status on as it is, since the indicator tells "unknown" by null; a
 * fallback to 0 would show an empty battery. Rounding inside the selector makes 81.2 and 81.4 the
 * same 81, so small changes cause no redraw.
 */
function Battery() {
  const battery = useLocaleRobotStore(
    ({ realtime: { chassisStatus } }) =>
      chassisStatus && Math.round(toSafeNumber(chassisStatus.batteryPercent)),
  );
  const charging = useLocaleRobotStore(({ realtime }) => !!realtime.chassisStatus?.charging);
  return <BatteryIndicator battery={battery} charging={charging} />;
}

/**
 * Picks the icon in two steps: without internet a plain radio sign, whatever the levels say;
 * otherwise cellular or Wi-Fi bars.
 */
function Signal() {
  const isOnline = useLocaleRobotStore(({ realtime }) => !!realtime.wifiStatusVo?.linkInternet);
  // Compared as text: '0' means the cellular link here. Any other value, or none, counts as Wi-Fi.
  const isCellular = useLocaleRobotStore(
    ({ realtime }) => realtime.wifiStatusVo?.connectedStatus === '0',
  );
  // Has to follow `isCellular`, which it uses to choose the field. With connectedStatus '0',
  // signal4g 3 and signalLevel 1 the level is 3; with another status it is 1. The empty object
  // covers a missing Wi-Fi record, and the level is then undefined.
  const level = useLocaleRobotStore(({ realtime }) => {
    const { signal4g, signalLevel } = realtime.wifiStatusVo ?? {};
    return isCellular ? signal4g : signalLevel;
  }) as number | undefined;
  // Stands after the store hooks, because React needs the same hooks to run on each render, online
  // or not.
  if (!isOnline) return <Ionicons name="radio-outline" size={20} color="#D1D5DB" />;
  const Icon = isCellular ? CellularSignalIcon : WifiSignalIcon;
  return <Icon level={level ?? 0} height={20} activeColor="#4B5563" />;
}

/**
 * The map button is drawn 28 wide, and its hitSlop of 8 on either side makes 44 to touch. The
 * details button has a minimum height and not a fixed one, so larger letters can stretch it; its
 * radius of 18 is half of 36 and rounds the ends fully.
 */
const styles = StyleSheet.create({
  card: {
    marginHorizontal: 16,
    padding: 18,
    gap: 16,
    borderRadius: 20,
    backgroundColor: colors.white,
    ...HOME_PRIMARY_CARD_SHADOW_STYLE,
  },
  row: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  // With large letters a long name of a map stands below.
  wrapping: { flexWrap: 'wrap' },
  whole: { flexBasis: 'auto', marginLeft: 0 },
  map: {
    flexGrow: 1,
    flexShrink: 1,
    flexBasis: 0,
    marginLeft: 4,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'flex-end',
    gap: 8,
  },
  mapName: { flexShrink: 1, fontSize: 14, lineHeight: 20 },
  mapButton: { width: 28, height: 28, alignItems: 'center', justifyContent: 'center' },
  // Where a long state leaves no room beside it, the button gets a line of its own.
  stateRow: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 12 },
  state: { flexGrow: 1, flexShrink: 1, fontSize: 24, lineHeight: 32, fontWeight: '800' },
  realtime: {
    flexShrink: 1,
    minHeight: 36,
    paddingLeft: 14,
    paddingRight: 10,
    paddingVertical: 6,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    borderRadius: 18,
    backgroundColor: '#F1F5F9',
  },
  realtimeText: {
    flexShrink: 1,
    fontSize: 13,
    lineHeight: 18,
    color: designTokens.TEXT_COLOR_SECONDARY,
  },
});
