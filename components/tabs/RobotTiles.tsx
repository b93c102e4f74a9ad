/*
 * Lays out four large buttons in two columns under the robot's card. Three of them hand over to
 * another screen through `useHandOver`, while the last calls back to the parent, which owns the
 * sheet of further functions.
 */
import type { Href } from 'expo-router';
import { StyleSheet, View } from 'react-native';
import { functionDrawings } from '@/components/more-functions/function-drawings';
import { useHandOver } from '@/components/shell/use-hand-over';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { Pressable } from '@/components/widgets/Pressable';
import { useAppTranslation } from '@/locales';

interface RobotTilesProps {
  robotId: string;
  onMore: () => void;
}

/** The ways to the current robot's screens. */
export function RobotTiles({ robotId, onMore }: RobotTilesProps) {
  const { t } = useAppTranslation();
  const [handOver] = useHandOver();
  // Returns a handler instead of handing over itself; otherwise the list below would leave the
  // screen while it is being drawn.
  const open = (href: Href) => () => handOver(href);
  // Only the cleaning records take the robot's id along in the address; maps and tasks are opened
  // without one.
  const tiles = [
    { label: t('t_map_manage'), drawing: functionDrawings.maps, onPress: open('/map-manage') },
    { label: t('t_task_manage'), drawing: functionDrawings.tasks, onPress: open('/task-manage') },
    {
      label: t('t_clean_record'),
      drawing: functionDrawings.records,
      onPress: open({ pathname: '/clean-record', params: { id: robotId } }),
    },
    { label: t('t_more_function'), drawing: functionDrawings.more, onPress: onMore },
  ];
  // The label is also the key, so the four translations have to differ from each other in every
  // language.
  return (
    <View style={styles.grid}>
      {tiles.map(({ label, drawing: Drawing, onPress }) => (
        <Pressable
          key={label}
          accessibilityRole="button"
          onPress={onPress}
          style={fading(styles.tile)}
        >
          <Drawing width={118} height={118} />
          <ThemedText style={styles.label}>{label}</ThemedText>
        </Pressable>
      ))}
    </View>
  );
}

/**
 * Two tiles of 50% fill a row exactly. A `columnGap` would push the second onto the next row, so
 * the space between them comes from the tiles' own padding.
 */
const styles = StyleSheet.create({
  grid: { paddingTop: 12, flexDirection: 'row', flexWrap: 'wrap', rowGap: 20 },
  tile: {
    width: '50%',
    paddingHorizontal: 4,
    gap: 8,
    alignItems: 'center',
  },
  label: { lineHeight: 22, fontWeight: '600', textAlign: 'center' },
});
