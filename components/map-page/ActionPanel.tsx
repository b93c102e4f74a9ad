/*
 * Lists what the user can do with the opened map, as two cards, a column of rows and a switch.
 * Nothing is carried out here: each press calls an action from the parent, and what is shown as
 * set comes from the map's flags. Cards and rows each wrap their action in useSingleFlight on
 * their own, so one of them can be busy while the others are not.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import type { ComponentProps } from 'react';
import { ActivityIndicator, ScrollView, StyleSheet, View } from 'react-native';
import { colors } from '@/components/theme/colors';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { SwitchRow, ValueRow } from '@/components/widgets/ListRow';
import { Pressable } from '@/components/widgets/Pressable';
import { useSingleFlight } from '@/lib/use-single-flight';
import { useAppTranslation } from '@/locales';
import type { PageMap } from './mode';

/** Its button is busy until it has ended. */
type Action = () => Promise<unknown>;

interface ActionPanelProps {
  /**
   * Only these three flags are needed, so a caller doesn't have to supply a whole PageMap.
   */
  map: Pick<PageMap, 'isInUse' | 'isReturnMap' | 'canCorrect'>;
  onPoints: Action;
  onPlans: Action;
  onZones: Action;
  onRecord: Action;
  onCorrect: Action;
  /**
   * Left out where there is no sketching; its row is then not drawn.
   */
  onSketch?: Action;
  onUse: Action;
  onSetReturnMap: Action;
}

/** What can be done with a map. */
export function ActionPanel({ map, ...on }: ActionPanelProps) {
  const { t } = useAppTranslation();
  // The busy flag isn't taken here, so unlike the cards and rows the switch gives no sign while
  // its action runs.
  const [setReturnMap] = useSingleFlight(on.onSetReturnMap);
  // The switch shows map.isReturnMap and keeps no state, so turning it only starts the action; its
  // new position has to come back through the map. The row for using a map stays pressable when
  // the map is in use already, and then merely shows that as its value.
  return (
    <ScrollView
      style={styles.panel}
      contentContainerStyle={designTokens.COLUMN_VIEW_STYLE}
      alwaysBounceVertical={false}
    >
      <View style={styles.cards}>
        <QuickActionCard
          iconName="location-outline"
          title={t('t_point_mark')}
          onPress={on.onPoints}
        />
        <QuickActionCard iconName="map-outline" title={t('t_plan_manage')} onPress={on.onPlans} />
      </View>
      <View style={styles.strip} />
      <MenuActionRow title={t('t_fine_tag')} onPress={on.onZones} />
      <MenuActionRow title={t('t_increment_map')} onPress={on.onRecord} />
      {map.canCorrect && <MenuActionRow title={t('t_map_update')} onPress={on.onCorrect} />}
      {on.onSketch && <MenuActionRow title={t('t_sketchpad_title')} onPress={on.onSketch} />}
      <MenuActionRow
        title={t('t_use_map')}
        value={map.isInUse ? t('t_current_use') : ''}
        onPress={on.onUse}
      />
      <SwitchRow
        label={t('t_set_return_map')}
        on={map.isReturnMap}
        onTurn={() => void setReturnMap()}
        style={styles.row}
      />
    </ScrollView>
  );
}

interface QuickActionCardProps {
  iconName: ComponentProps<typeof Ionicons>['name'];
  title: string;
  /**
   * Has to return a promise that lasts as long as the work, since the spinner goes by it.
   */
  onPress: Action;
}

function QuickActionCard({ iconName, title, onPress }: QuickActionCardProps) {
  const [press, busy] = useSingleFlight(onPress);
  // Spinner and icon take turns inside a circle of fixed size, so the card doesn't change its
  // height when it becomes busy. Busy is also told to screen readers through aria-busy.
  return (
    <Pressable
      accessibilityRole="button"
      aria-busy={busy}
      onPress={press}
      style={({ pressed }) => [styles.card, pressed && styles.pressedCard]}
    >
      <View style={styles.circle}>
        {busy ? (
          <ActivityIndicator size="small" color={colors.tint} />
        ) : (
          <Ionicons name={iconName} size={18} color={colors.tint} />
        )}
      </View>
      <ThemedText isFramed style={styles.cardTitle}>
        {title}
      </ThemedText>
    </Pressable>
  );
}

interface MenuActionRowProps {
  title: string;
  /** What is set now. */
  value?: string;
  onPress: Action;
}

/**
 * A component of its own, not a helper that returns a row, because the hook needs a place for each
 * row's busy state, also for rows drawn only under a condition.
 */
function MenuActionRow({ title, value, onPress }: MenuActionRowProps) {
  const [press, busy] = useSingleFlight(onPress);
  return <ValueRow label={title} value={value} pending={busy} onPress={press} style={styles.row} />;
}

/**
 * The cards share the width equally through flex 1, and the minimum heights of cards and rows let
 * them grow when larger letters or a second line need it.
 */
const styles = StyleSheet.create({
  // On a low window the map keeps its room, and the panel scrolls.
  panel: { flexGrow: 0, flexShrink: 1 },
  cards: { flexDirection: 'row', paddingHorizontal: 16, paddingVertical: 8, gap: 12 },
  card: {
    flex: 1,
    minHeight: 72,
    padding: 8,
    gap: 4,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 12,
    backgroundColor: colors.card,
  },
  pressedCard: { backgroundColor: colors.pressedCard },
  circle: {
    width: 32,
    height: 32,
    borderRadius: 16,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: '#E4EDFF',
  },
  cardTitle: { fontSize: 14, lineHeight: 20, fontWeight: '600', textAlign: 'center' },
  strip: { height: 8, backgroundColor: colors.card },
  row: {
    minHeight: 44,
    paddingVertical: 6,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: colors.border,
  },
});
