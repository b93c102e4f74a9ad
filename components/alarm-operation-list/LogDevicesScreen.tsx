/*
 * Lists the robots with entries in one kind of log, and opens the map and log screen for the one
 * pressed. The list is loaded by the kind's type. A press writes the robot and that type to the
 * store and then moves on, so the next screen takes its robot from there and not from the route.
 */
import { router } from 'expo-router';
import { StyleSheet, View } from 'react-native';
import { getMessageNewdevicelistApi, type MessageDeviceSummary } from '@/api/message';
import { listOf } from '@/components/page/answers';
import { CommonPage } from '@/components/page/CommonPage';
import { LongList } from '@/components/page/LongList';
import { NavBar } from '@/components/page/NavBar';
import { StatePanel } from '@/components/page/StatePanel';
import { useLoad } from '@/components/page/use-load';
import { useHandOver } from '@/components/shell/use-hand-over';
import { colors } from '@/components/theme/colors';
import { useLargeLetters } from '@/components/theme/letters';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { Pressable } from '@/components/widgets/Pressable';
import { parseTime } from '@/lib/parse-time';
import { useAppTranslation } from '@/locales';
import { ReloadControl } from '@/platform/reload-control';
import { useAppStore } from '@/stores';
import type { LogKind } from './log-kinds';

/** The robots that have entries in a log, each with its newest one. */
export function LogDevicesScreen({ kind: { type, title } }: { kind: LogKind }) {
  const { t } = useAppTranslation();
  const [handOver] = useHandOver();
  // Keyed by type, so alarms and operations each bring their own list of robots.
  const devices = useLoad(() => listOf(getMessageNewdevicelistApi({ type })), [type], {
    onReturn: true,
  });
  // The outer function gives back the step that writes and moves on, so both happen together once
  // `handOver` runs it.
  const open = (device: MessageDeviceSummary) =>
    handOver(async () => () => {
      // Written before the push, so that the next screen finds its robot on the first render. The
      // spread makes a new object at each press, which that screen takes as a new choice even for
      // the same robot; `type` selects its tab.
      useAppStore.getState().setAlarmOperation({ ...device, type });
      router.push('/alarm-operation-list');
    });

  // Rows are keyed by their place, because a summary may come without a device and so without an
  // id.
  return (
    <CommonPage backgroundColor={colors.ground} dismissKeyboardOnPress={false}>
      <NavBar title={t(title)} />
      <LongList
        data={devices.data}
        renderItem={({ item }) => <DeviceRow device={item} onPress={() => open(item)} />}
        keyExtractor={(_, index) => String(index)}
        alwaysBounceVertical
        refreshControl={<ReloadControl refreshing={devices.reloading} onReload={devices.reload} />}
        ListEmptyComponent={<StatePanel of={devices} />}
      />
    </CommonPage>
  );
}

interface DeviceRowProps {
  device: MessageDeviceSummary;
  onPress: () => void;
}

/**
 * `device` may be missing inside the summary; the row then has no name but still shows its
 * message.
 */
function DeviceRow({ device: { device, timestamp, msg, unreads }, onPress }: DeviceRowProps) {
  const { t } = useAppTranslation();
  const isLarge = useLargeLetters();
  // Has the same pattern as the date part of the time below, or the replacement there would find
  // nothing.
  const today = parseTime(new Date(), '{y}/{m}/{d}');
  // An entry of today at five past nine reads "Today 09:05", while one of yesterday keeps its
  // date. The translation comes from a function, so a dollar sign in it isn't read as a
  // replacement pattern.
  const time = parseTime(timestamp, '{y}/{m}/{d} {h}:{i}').replace(today, () => t('t_today'));
  // The double negation keeps a count of 0 from being rendered as a bare number outside a text. A
  // count of 99 is shown as it is, 100 becomes "99+".
  return (
    <Pressable
      accessibilityRole="button"
      onPress={onPress}
      style={({ pressed }) => [styles.row, pressed && styles.pressed]}
    >
      <View style={[styles.line, isLarge && styles.wrapping]}>
        <ThemedText style={[styles.name, isLarge && styles.wholeLine]}>{device?.name}</ThemedText>
        <ThemedText style={designTokens.HELPER_TEXT_STYLE}>{time}</ThemedText>
      </View>
      <View style={styles.line}>
        <ThemedText numberOfLines={isLarge ? 3 : 1} style={styles.msg}>
          {msg}
        </ThemedText>
        {!!unreads && (
          <View style={styles.badge}>
            <ThemedText isFramed style={styles.count}>
              {unreads > 99 ? '99+' : unreads}
            </ThemedText>
          </View>
        )}
      </View>
    </Pressable>
  );
}

/**
 * The badge has least sizes instead of fixed ones, so it widens with "99+". Its radius of 9 is
 * half the least height, which gives round ends.
 */
const styles = StyleSheet.create({
  row: { ...designTokens.CARD_VIEW_STYLE, gap: 4 },
  pressed: { backgroundColor: colors.pressedCard },
  line: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  // With large letters the time goes below the name.
  wrapping: { flexWrap: 'wrap', rowGap: 4 },
  wholeLine: { flexBasis: '100%' },
  name: { ...designTokens.SECTION_TITLE_TEXT_STYLE, flex: 1 },
  msg: { flex: 1, fontSize: 15, lineHeight: 22, color: designTokens.TEXT_COLOR_SECONDARY },
  badge: {
    minWidth: 22,
    minHeight: 18,
    paddingHorizontal: 6,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 9,
    backgroundColor: '#FF3B30',
  },
  count: { fontSize: 11, lineHeight: 14, fontWeight: '600', color: colors.white },
});
