import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import type { CloudDeviceListItem } from '@/api/robot';
import { designTokens } from '@/components/theme/tokens';
import { WholeWords } from '@/components/theme/WholeWords';
import { getRobotStateColor, getRobotStateTranslationKey } from '@/config/robot-states';
import { wordsOf } from '@/lib/values';
import { useAppTranslation } from '@/locales';
import { DevicePicture } from './DevicePicture';

interface DeviceSummaryProps {
  device: CloudDeviceListItem;
  /** Stands beside the name. */
  badge?: ReactNode;
}

/** The picture and the end of the row, with what lies around them. */
const BESIDE = 152;

/** What a row of the device list tells of its device. */
export function DeviceSummary({ device, badge }: DeviceSummaryProps) {
  const { t } = useAppTranslation();
  const state = device.deviceStatus ?? 0;
  return (
    <>
      <DevicePicture device={device} />
      <View style={styles.texts}>
        <View style={styles.title}>
          <WholeWords beside={BESIDE} style={styles.name}>
            {device.deviceName}
          </WholeWords>
          {badge}
        </View>
        <WholeWords beside={BESIDE} style={[styles.state, { color: getRobotStateColor(state) }]}>
          {t(getRobotStateTranslationKey(state))}
        </WholeWords>
        <WholeWords beside={BESIDE} style={styles.detail}>
          {device.deviceTSName}
        </WholeWords>
        <WholeWords beside={BESIDE} style={styles.detail}>
          {`SN: ${wordsOf(device.deviceSN)}`}
        </WholeWords>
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
