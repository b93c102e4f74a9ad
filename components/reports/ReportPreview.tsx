import { type ReactNode, useRef, useState } from 'react';
import { ScrollView, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { CommonPage } from '@/components/page/CommonPage';
import { NavBar } from '@/components/page/NavBar';
import { jpegToPdf } from '@/lib/jpeg-pdf';
import { useAppTranslation } from '@/locales';
import { writeCacheFile } from '@/platform/cache-file';
import { captureJpeg } from '@/platform/capture';
import { ExportBar } from './ExportBar';
import { useExport } from './use-export';

interface ReportPreviewProps {
  /** Begins the name of the PDF. */
  prefix: string;
  /**
   * Draws the report twice: to be read, and as the copy that becomes the PDF. Pictures need
   * `fadeDuration={0}`, else the copy may catch them half transparent.
   */
  renderReport: (isCopy: boolean) => ReactNode;
  /** What the copy has to wait for; when it rejects, there is no PDF. */
  untilDrawn?: () => Promise<unknown>;
  /** Around the report that is read. */
  contentStyle?: StyleProp<ViewStyle>;
}

/** A report as a page, with a button that saves it as a PDF of one page in the same size. */
export function ReportPreview({
  prefix,
  renderReport,
  untilDrawn,
  contentStyle,
}: ReportPreviewProps) {
  const { t } = useAppTranslation();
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
    await untilDrawn?.();
    // Without it the user has left.
    if (!copy.current) return null;
    const { width, height } = latestSize.current;
    const picture = await captureJpeg(copy.current);
    return writeCacheFile(fileName, jpegToPdf(picture, Math.round(width), Math.round(height)));
  };

  return (
    <CommonPage>
      <NavBar title={t('t_clean_report_preview')} />
      <ScrollView
        style={styles.page}
        contentContainerStyle={contentStyle}
        onContentSizeChange={measure}
      >
        {renderReport(false)}
      </ScrollView>
      <ExportBar
        exporting={exporting}
        onPress={() => size.height > 0 && exportFile({ prefix, type: 'pdf', make: makePdf })}
      />
      {size.height > 0 && (
        <View ref={copy} collapsable={false} aria-hidden style={[styles.copy, size]}>
          {renderReport(true)}
        </View>
      )}
    </CommonPage>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1 },
  copy: {
    position: 'absolute',
    left: -10_000,
    top: 0,
    backgroundColor: '#fff',
    pointerEvents: 'none',
  },
});
