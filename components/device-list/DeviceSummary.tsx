import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import type { CloudDeviceListItem } from '@/api/robot';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { getRobotStateColor, getRobotStateTranslationKey } from '@/config/robot-states';
import { useAppTranslation } from '@/locales';
import { DevicePicture } from './DevicePicture';

interface DeviceSummaryProps {
  device: CloudDeviceListItem;
  /** Stands beside the name. */
  badge?: ReactNode;
}

/** What a row of the device list tells of its device. */
export function DeviceSummary({ device, badge }: DeviceSummaryProps) {
  const { t } = useAppTranslation();
  const state = device.deviceStatus ?? 0;
  return (
    <>
      <DevicePicture device={device} />
      <View style={styles.texts}>
        <View style={styles.title}>
          <ThemedText style={styles.name}>{device.deviceName}</ThemedText>
          {badge}
        </View>
        <ThemedText style={[styles.state, { color: getRobotStateColor(state) }]}>
          {t(getRobotStateTranslationKey(state))}
        </ThemedText>
        <ThemedText style={styles.detail}>{device.deviceTSName}</ThemedText>
        <ThemedText style={styles.detail}>SN: {device.deviceSN}</ThemedText>
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  texts: { flex: 1, gap: 2 },
  // Beside a long name the badge takes a line of its own.
  title: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'space-between',
    columnGap: 8,
  },
  name: designTokens.SECTION_TITLE_TEXT_STYLE,
  state: { fontSize: 13, lineHeight: 18, fontWeight: '600' },
  detail: { ...designTokens.CAPTION_TEXT_STYLE, color: designTokens.TEXT_COLOR_SECONDARY },
});
