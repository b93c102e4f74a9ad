import { type ReactNode, useRef, useState } from 'react';
import { Image, ScrollView, StyleSheet, View } from 'react-native';
import { getDeviceUseStatusApi } from '@/api/device';
import { dataOf } from '@/components/page/answers';
import { CommonPage } from '@/components/page/CommonPage';
import { NavBar } from '@/components/page/NavBar';
import { useLoad } from '@/components/page/use-load';
import { useRouteRobotId } from '@/components/shell/use-route-robot-id';
import { colors } from '@/components/theme/colors';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { RobotImage } from '@/components/widgets/RobotImage';
import { jpegToPdf } from '@/lib/jpeg-pdf';
import { parseTime } from '@/lib/parse-time';
import { useAppTranslation } from '@/locales';
import { writeCacheFile } from '@/platform/cache-file';
import { captureJpeg } from '@/platform/capture';
import { modelOf, useRobotStore } from '@/stores/robot-store';
import { ExportBar } from './ExportBar';
import { reportImages } from './report-images';
import { useExport } from './use-export';

interface ReportPreviewProps {
  /** Begins the name of the PDF. */
  prefix: string;
  /** The blue picture lies behind the upper part, or behind all of the report. */
  background: 'band' | 'page';
  /**
   * Draws what follows the robot, twice: to be read, and in the copy that becomes the PDF. Pictures
   * need `fadeDuration={0}`, else the copy may catch them half transparent.
   */
  renderReport: (isCopy: boolean) => ReactNode;
  /** What the copy has to wait for; when it rejects, there is no PDF. */
  untilDrawn?: () => Promise<unknown>;
}

/** A report of the page's robot, with a button that saves it as a PDF of one page in the same size. */
export function ReportPreview({
  prefix,
  background,
  renderReport,
  untilDrawn,
}: ReportPreviewProps) {
  const { t } = useAppTranslation();
  const robotId = useRouteRobotId();
  const askRobot = () => dataOf(getDeviceUseStatusApi({ robotId }));
  const { data } = useLoad(robotId ? askRobot : undefined, [robotId]);
  const [{ lastRobot }] = useState(useRobotStore.getState);
  // The report bears its name also when that answer is late or lost.
  const robot = data ?? (lastRobot?.id === robotId ? lastRobot : null);
  const [openedAt] = useState(() => parseTime(new Date(), '{y}-{m}-{d} {h}:{i}'));
  const [exportFile, exporting] = useExport();
  const [size, setSize] = useState({ width: 0, height: 0 });
  const copy = useRef<View>(null);
  /** An answer may lengthen the report while the export waits. */
  const latestSize = useRef(size);
  const measure = (width: number, height: number) => {
    latestSize.current = { width, height };
    setSize({ width, height });
  };

  const makePdf = async (fileName: string) => {
    try {
      await untilDrawn?.();
    } catch (error) {
      if (copy.current) throw error;
    }
    // Without it the user has left.
    if (!copy.current) return null;
    const { width, height } = latestSize.current;
    const picture = await captureJpeg(copy.current);
    return writeCacheFile(fileName, jpegToPdf(picture, Math.round(width), Math.round(height)));
  };

  const draw = (isCopy: boolean) => (
    <View style={background === 'band' ? styles.report : styles.fullReport}>
      <Image
        source={{ uri: reportImages.report_bg }}
        resizeMode="cover"
        fadeDuration={0}
        style={[styles.background, background === 'band' ? styles.band : styles.fullBackground]}
      />
      <ThemedText isFramed style={styles.time}>
        {`${t('t_export_time')}: ${openedAt}`}
      </ThemedText>
      <View style={styles.robot}>
        <View style={styles.avatar}>
          <RobotImage robotModel={modelOf(robot)} httpImg={robot?.avatar} style={styles.picture} />
        </View>
        <View style={styles.names}>
          <ThemedText style={styles.name}>{robot?.name}</ThemedText>
          <ThemedText isFramed style={styles.serial}>
            {robot?.sn}
          </ThemedText>
        </View>
      </View>
      {renderReport(isCopy)}
    </View>
  );

  return (
    <CommonPage backgroundColor={colors.ground}>
      <NavBar title={t('t_clean_report_preview')} />
      <ScrollView
        style={styles.page}
        contentContainerStyle={background === 'band' && styles.bandPage}
        onContentSizeChange={measure}
      >
        {draw(false)}
      </ScrollView>
      <ExportBar
        exporting={exporting}
        onPress={() => size.height > 0 && exportFile({ prefix, type: 'pdf', make: makePdf })}
      />
      {size.height > 0 && (
        <View ref={copy} collapsable={false} aria-hidden style={[styles.copy, size]}>
          {draw(true)}
        </View>
      )}
    </CommonPage>
  );
}

const styles = StyleSheet.create({
  page: { ...designTokens.COLUMN_VIEW_STYLE, flex: 1 },
  bandPage: { flexGrow: 1 },
  report: {
    flexGrow: 1,
    padding: 16,
    backgroundColor: '#F3F6FC',
  },
  fullReport: { padding: 16 },
  background: { position: 'absolute', top: 0, left: 0, right: 0 },
  band: { width: '100%', height: 320 },
  fullBackground: { width: '100%', height: '100%', bottom: 0 },
  time: { color: colors.white, fontSize: 12, lineHeight: 16, textAlign: 'right' },
  robot: { flexDirection: 'row', alignItems: 'center', gap: 12, marginTop: 8, marginBottom: 16 },
  avatar: {
    width: 54,
    height: 54,
    borderRadius: 27,
    backgroundColor: colors.white,
    alignItems: 'center',
    justifyContent: 'center',
  },
  picture: { width: '80%', height: '80%' },
  names: { flex: 1 },
  name: { color: colors.white, fontSize: 20, lineHeight: 26, fontWeight: '600' },
  serial: { color: colors.white, fontSize: 12, lineHeight: 16 },
  copy: {
    position: 'absolute',
    left: -10_000,
    top: 0,
    backgroundColor: colors.white,
    pointerEvents: 'none',
  },
});
