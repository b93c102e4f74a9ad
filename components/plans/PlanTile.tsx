import Ionicons from '@expo/vector-icons/Ionicons';
import type { ComponentProps } from 'react';
import { StyleSheet, View } from 'react-native';
import { colors } from '@/components/theme/colors';

type PlanTileProps = Pick<ComponentProps<typeof Ionicons>, 'name' | 'size'>;

/** What a row or card of a plan begins with; `getPlanIconName` has the icon of its type. */
export const PlanTile = ({ name, size = 20 }: PlanTileProps) => (
  <View style={styles.tile}>
    <Ionicons name={name} size={size} color={colors.blue} />
  </View>
);

const styles = StyleSheet.create({
  tile: {
    width: 34,
    height: 34,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 10,
    backgroundColor: '#EEF4FF',
  },
});
