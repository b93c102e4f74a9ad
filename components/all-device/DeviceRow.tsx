/*
 * Draws one device as a row that can be tapped for details or slid aside to reveal a single
 * action. The device leaves the row in two ways: as the argument of `onUse` when the action is
 * pressed, or written into a route parameter when the row itself is tapped. Its `useStatus`
 * decides the rest: 1 locks the swipe and drops the menu button, 0 shows no badge, and other
 * values show the occupied badge while the action stays within reach.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { memo, useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import type { CloudDeviceListItem } from '@/api/robot';
import { DeviceSummary } from '@/components/device-list/DeviceSummary';
import { useHandOver } from '@/components/shell/use-hand-over';
import { colors } from '@/components/theme/colors';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { Pressable } from '@/components/widgets/Pressable';
import { SwipeActionItem, type SwipeActionItemHandle } from '@/components/widgets/SwipeActionItem';
import { writeRecordParam } from '@/lib/route-record';
import { useAppTranslation } from '@/locales';

interface DeviceRowProps {
  device: CloudDeviceListItem;
  /**
   * The row is memoized and compares props by identity, so a function made anew on each render of
   * the parent would draw every row again.
   */
  onUse: (device: CloudDeviceListItem) => void;
}

/** A tap tells more about the device; slid aside, the row offers to use it. */
export const DeviceRow = memo(function DeviceRow({ device, onUse }: DeviceRowProps) {
  const { t } = useAppTranslation();
  const [handOver] = useHandOver();
  // Lets the three-dot button open the same actions that a swipe reveals. It is null until the
  // item is mounted, hence the `?.` where it is used.
  const swipe = useRef<SwipeActionItemHandle>(null);
  const isMine = device.useStatus === 1;
  return (
    <SwipeActionItem
      ref={swipe}
      disabled={isMine}
      actions={[
        {
          key: 'edit',
          label: t('t_use'),
          backgroundColor: '#5B8FF9',
          onPress: () => onUse(device),
        },
      ]}
      contentStyle={styles.row}
    >
      <Pressable
        accessibilityRole="button"
        onPress={() =>
          handOver({
            pathname: '/all-device/device-info',
            params: { item: writeRecordParam(device) },
          })
        }
        style={fading(styles.device)}
      >
        <DeviceSummary
          device={device}
          badge={device.useStatus !== 0 && <UseBadge isMine={isMine} />}
        />
      </Pressable>
      {isMine ? (
        <View style={styles.end} />
      ) : (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={`${t('t_more_function')} ${device.deviceName}`}
          onPress={() => swipe.current?.openActions()}
          style={fading(styles.more)}
        >
          <Ionicons name="ellipsis-vertical" size={18} color={designTokens.TEXT_COLOR_MUTED} />
        </Pressable>
      )}
    </SwipeActionItem>
  );
});

/**
 * Drawn only when `useStatus` is not 0, so a false `isMine` means occupied, not free.
 */
function UseBadge({ isMine }: { isMine: boolean }) {
  const { t } = useAppTranslation();
  return (
    <ThemedText style={[styles.badge, !isMine && styles.occupied]}>
      {t(isMine ? 't_current_use' : 't_occupied')}
    </ThemedText>
  );
}

/**
 * `end` keeps 16 free on the right where the 44 wide button is left out, which matches the left
 * padding of `device`.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'stretch' },
  device: {
    flex: 1,
    paddingVertical: 12,
    paddingLeft: 16,
    flexDirection: 'row',
    gap: 12,
    alignItems: 'center',
  },
  end: { width: 16 },
  more: { width: 44, alignItems: 'center', justifyContent: 'center' },
  badge: {
    ...designTokens.BADGE_TEXT_STYLE,
    color: colors.tint,
    backgroundColor: '#E8F0FF',
  },
  occupied: { color: '#FF9416', backgroundColor: '#FFF4E5' },
});
