/*
 * Shows one robot's map and the ten newest entries of its alarm or operation log; the robot comes
 * from the store's `alarmOperation`. Two loads run independently: the map is keyed by the robot's
 * id alone, the entries by id and kind of log. The tab state remembers under which store value it
 * was set, so a new value overrules it while rendering, and an effect then brings the state in
 * line. The link below the entries hands id and name over to the screen with the whole log.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { useEffect, useEffectEvent, useState } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { getDeviceUsemapApi } from '@/api/device';
import { dataOf } from '@/components/page/answers';
import { CommonPage } from '@/components/page/CommonPage';
import { NavBar } from '@/components/page/NavBar';
import { StatePanel } from '@/components/page/StatePanel';
import { useAppReturn } from '@/components/page/use-app-return';
import { useLoad } from '@/components/page/use-load';
import { useHandOver } from '@/components/shell/use-hand-over';
import { colors } from '@/components/theme/colors';
import { useLargeLetters } from '@/components/theme/letters';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { Chevron } from '@/components/widgets/ListRow';
import { Pressable } from '@/components/widgets/Pressable';
import { RemotePicture } from '@/components/widgets/RemotePicture';
import { SegmentedButtons } from '@/components/widgets/SegmentedButtons';
import { writeTextParam } from '@/lib/route-record';
import { recordsOf } from '@/lib/values';
import { useAppTranslation } from '@/locales';
import { useAppStore } from '@/stores';
import { AlarmMarker, LogEntry, TimelineMarker } from './LogEntry';
import { alarms, getEntries, operations } from './log-kinds';

/**
 * The order of the tabs, from left to right.
 */
const KINDS = [alarms, operations];

/**
 * Without an id nothing is asked and the load ends without data, as when no robot has been chosen
 * yet.
 */
async function getMap(id: string) {
  if (!id) return;
  return dataOf(getDeviceUsemapApi({ id }));
}

/** A robot's map, and the newest entries of its two logs. Whoever opens it has chosen the robot. */
export function AlarmOperationListScreen() {
  const { t } = useAppTranslation();
  const isLarge = useLargeLetters();
  const { width, fontScale } = useWindowDimensions();
  const [handOver] = useHandOver();
  // Compared by identity further down: a new object counts as a new choice, even if it names the
  // same robot.
  const chosen = useAppStore(({ alarmOperation }) => alarmOperation);
  // A choice without a type opens the alarms. With no choice at all the id becomes an empty
  // string, and neither load sends a request.
  const { device, type = alarms.type } = chosen ?? {};
  const id = device?.id ?? '';
  // A newly chosen robot brings its own log.
  const [tab, setTab] = useState({ of: chosen, type });
  // Worked out while rendering, not in the effect, so that no frame shows the old tab for the new
  // robot. Example: the user looks at operations (2) of one robot, and another is chosen without a
  // type; `tab.of` no longer matches, so 3 applies at once.
  const kind = (tab.of === chosen ? tab.type : type) === alarms.type ? alarms : operations;

  const map = useLoad(() => getMap(id), [id]);
  // The `type` sent here isn't the kind of log: it is the period, and 0 is also what LogScreen
  // starts with. The kind decides which request is made.
  const log = useLoad(
    async () => recordsOf(await getEntries(kind, { id, page: 1, pageSize: 10, type: 0 })),
    [id, kind.type],
  );
  useAppReturn(log.renew);
  // The map's answer has the better claim to the name. Until it comes, if it fails or if its name
  // is empty, the name from the choice stands in the title.
  const name = map.data?.robot_name || device?.name || '';
  // A map that loaded without a picture address is passed to the panel as 'empty' instead of
  // 'ready'.
  const uri = map.data?.image_url;

  // As an effect event it reads the tab, type and loads of the latest render without making the
  // effect depend on them. On mounting, the tab already belongs to the choice, so it returns at
  // once.
  const takeNext = useEffectEvent(() => {
    if (tab.of === chosen) return;
    // `tab` keeps its former value for the rest of this run, and the comparisons below rely on
    // that.
    setTab({ of: chosen, type });
    // Another robot, or its other log, loads by itself.
    if (tab.of?.device?.id !== id) return;
    // The same robot means the same id, so the map's key hasn't changed and the load must be
    // started by hand.
    map.reload();
    // If the tab was on the other log, the changed `kind.type` starts the load already; a reload
    // here would ask twice.
    if (tab.type === type) log.reload();
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: a further alarm, also of the same robot
  useEffect(() => takeNext(), [chosen]);

  return (
    <CommonPage>
      <NavBar
        title={name}
        subTitle={map.data?.mapinfo?.name ?? ''}
        headerRight={
          <ThemedText
            isFramed
            style={[styles.note, (fontScale > 1 || width > 600) && styles.wideNote]}
          >
            {map.data?.name}
          </ThemedText>
        }
      />
      <View style={[styles.map, isLarge && styles.lowMap]}>
        {uri ? (
          <RemotePicture
            uri={uri}
            placeholder={
              <Ionicons name="map-outline" size={40} color={designTokens.TEXT_COLOR_MUTED} />
            }
            style={styles.picture}
          />
        ) : (
          <StatePanel compact of={map.state === 'ready' ? { ...map, state: 'empty' } : map} />
        )}
      </View>
      <SegmentedButtons
        list={KINDS.map(({ type, title }) => ({ value: String(type), label: t(title) }))}
        value={String(kind.type)}
        onValueChange={(value) => {
          if (Number(value) === kind.type) return;
          // Bound to the present choice, since a tab with any other `of` is ignored. The new kind
          // loads its entries through the key.
          setTab({ of: chosen, type: Number(value) });
          // The id stays the same, so the map wouldn't be fetched again by the change of tab.
          map.reload();
        }}
        showDivider={false}
        style={styles.tabs}
      />
      <ScrollView
        key={`${id} ${kind.type}`}
        contentContainerStyle={[designTokens.COLUMN_VIEW_STYLE, styles.entries]}
      >
        <StatePanel compact of={log} />
        {log.data?.map((entry, index, { length }) => (
          <LogEntry
            // biome-ignore lint/suspicious/noArrayIndexKey: entries have no id
            key={index}
            entry={entry}
            marker={
              kind === alarms ? <AlarmMarker /> : <TimelineMarker isLast={index === length - 1} />
            }
          />
        ))}
        {log.state === 'ready' && (
          <Pressable
            accessibilityRole="link"
            onPress={() =>
              handOver({ pathname: kind.whole, params: { id, robotName: writeTextParam(name) } })
            }
            style={fading(styles.link)}
          >
            <ThemedText style={designTokens.BODY_SECONDARY_TEXT_STYLE}>
              {t(kind.wholeTitle)}
            </ThemedText>
            <Chevron />
          </Pressable>
        )}
      </ScrollView>
    </CommonPage>
  );
}

/**
 * Percentages cap the fixed heights: in a parent 600 high the map gets 240 instead of 276, and 168
 * with large letters.
 */
const styles = StyleSheet.create({
  note: { maxWidth: 96, fontSize: 11, lineHeight: 14, color: '#989898', textAlign: 'right' },
  // Where it takes no room from the title, which stands above it with larger letters.
  wideNote: { maxWidth: 140 },
  // On a small phone the entries keep their room.
  map: { height: 276, maxHeight: '40%', backgroundColor: '#F5F5F5' },
  lowMap: { maxHeight: '28%' },
  picture: { width: '100%', height: 265, maxHeight: '100%' },
  tabs: { borderBottomWidth: StyleSheet.hairlineWidth, borderBottomColor: colors.border },
  entries: { flexGrow: 1, paddingVertical: 6 },
  link: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 4,
  },
});
