/*
 * Shows one cloud map as a pressable row that holds no state of its own. The record's raw fields
 * are turned into display values here and handed to MapSummary, while the end of the row shows
 * either a tick box or a chevron. Ticks come in as a prop and presses go out through callbacks, so
 * the parent decides what a press means in each mode.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet } from 'react-native';
import type { CloudMapRecord } from '@/api/map';
import { colors } from '@/components/theme/colors';
import { designTokens } from '@/components/theme/tokens';
import { Chevron } from '@/components/widgets/ListRow';
import { Pressable } from '@/components/widgets/Pressable';
import { parseTime } from '@/lib/parse-time';
import { preventAutoLineBreak } from '@/lib/prevent-auto-line-break';
import { wordsOf } from '@/lib/values';
import { MapSummary } from './MapSummary';

interface CloudMapRowProps {
  map: CloudMapRecord;
  imageUri: string;
  /** While the user chooses several maps. */
  isTicked?: boolean;
  onPress: () => void;
  onLongPress: () => void;
}

/**
 * What is left after the named props is onPress and onLongPress, which the spread hands on to
 * Pressable unchanged. A prop added to the interface but not named here would land on Pressable
 * too.
 */
export function CloudMapRow({ map, imageUri, isTicked, ...presses }: CloudMapRowProps) {
  // Compared with undefined, not tested for truth: false means an unticked box while choosing,
  // undefined means there is no choosing at all.
  const isSelecting = isTicked !== undefined;
  return (
    <Pressable
      accessibilityRole={isSelecting ? 'checkbox' : 'button'}
      aria-checked={isTicked}
      {...presses}
      style={({ pressed }) => [styles.row, pressed && styles.pressed]}
    >
      <MapSummary
        imageUri={imageUri}
        name={{
          children: preventAutoLineBreak(map.name ?? ''),
          accessibilityLabel: wordsOf(map.name),
          numberOfLines: 3,
        }}
        floor={map.floor}
        time={parseTime(map.createdTime)}
        isUsed={!!map.is_use}
        isReturnMap={!!map.is_navback}
      />
      {isSelecting ? (
        <Ionicons
          name={isTicked ? 'checkbox' : 'square-outline'}
          size={18}
          color={isTicked ? colors.tint : designTokens.TEXT_COLOR_MUTED}
        />
      ) : (
        <Chevron />
      )}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: {
    ...designTokens.CARD_VIEW_STYLE,
    gap: 12,
    flexDirection: 'row',
    alignItems: 'center',
  },
  pressed: { backgroundColor: colors.pressedCard },
});
