import { useEffect, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { MapPanel } from '@/components/map-scene/MapPanel';
import { robotMaps } from '@/components/map-scene/map-sources';
import { useMapScene } from '@/components/map-scene/use-map-scene';
import { useLargeLetters } from '@/components/theme/letters';
import { ThemedText } from '@/components/theme/ThemedText';
import { useAppTranslation } from '@/locales';
import { sceneManager } from '@/src/skiav1/scene/manager';
import { formatArea, formatPercent } from './formats';
import { type JobMap, pictureUri } from './job-map';
import { type JobAreaMetrics, withShares } from './job-report';

interface ReportMapProps {
  /** `cloudJobMap(job)` or `robotJobMap(job, report)`; null as long as there is none. */
  job: JobMap | null;
  mapName: string;
  /** With what the job covered, and how much that is; else the map alone. */
  showsCoverage: boolean;
  /** The jobs are on their way. */
  isWaiting?: boolean;
}

const NOTHING_COVERED = withShares({ covered: 0, uncovered: 0, plannedArea: 0 });
const NO_MAP = { source: robotMaps, mapId: '', load: {} };

/** A job of a report on its map. Fills its parent; give it a key for each job. */
export function ReportMap({ job, mapName, showsCoverage, isWaiting = false }: ReportMapProps) {
  const { t } = useAppTranslation();
  const { source, mapId, load } = job ?? NO_MAP;
  const scene = useMapScene({ source, mapId, load, followsFocus: true });

  const [legendHeight, setLegendHeight] = useState(0);

  const { run } = scene;
  const uri = job && showsCoverage ? pictureUri(job) : '';
  const { originX = 0, originY = 0 } = job?.picture ?? {};
  useEffect(() => {
    if (!uri) return;
    run(() =>
      sceneManager.setCleanAreaJobImages([{ jobImgUrl: uri, originX, originY, zIndex: 10 }]),
    );
    return () => run(() => sceneManager.clearCleanAreaOverlayItems());
  }, [run, uri, originX, originY]);

  return (
    <MapPanel
      scene={scene}
      mapName={mapName}
      isLoading={showsCoverage && (job ? scene.isLoading : isWaiting)}
      loadingText={t('t_loading')}
      coveredBelow={legendHeight && legendHeight + 2 * LEGEND_MARGIN}
    >
      {/* Its room is kept: the map doesn't move when a job is chosen. */}
      <View
        aria-hidden={!showsCoverage}
        onLayout={({ nativeEvent }) => setLegendHeight(nativeEvent.layout.height)}
        style={[styles.legend, !showsCoverage && styles.unseen]}
      >
        <Legend areas={job?.areas ?? NOTHING_COVERED} />
      </View>
    </MapPanel>
  );
}

/** In a lower window it leaves the map more room. */
const ROOMY = 600;

function Legend({ areas }: { areas: JobAreaMetrics }) {
  const { t } = useAppTranslation();
  const isLow = useWindowDimensions().height < ROOMY;
  const isTight = useLargeLetters() || isLow;
  const { covered, uncovered, percentCoverArea, percentUncoverArea } = areas;
  const entries = [
    ['#A7D8B3', t('t_cover_area'), covered, percentCoverArea],
    ['#F2A7A7', t('t_uncovered_area'), uncovered, percentUncoverArea],
  ] as const;
  return entries.map(([backgroundColor, label, area, percent]) => (
    <View
      key={label}
      style={[styles.entry, isTight && [styles.tight, { borderTopColor: backgroundColor }]]}
    >
      {!isTight && <View style={[styles.swatch, { backgroundColor }]} />}
      <View style={styles.words}>
        <ThemedText isFramed style={styles.text}>
          {label}
        </ThemedText>
        <ThemedText isFramed style={styles.text}>
          {`${formatArea(area)} (${formatPercent(percent)})`}
        </ThemedText>
      </View>
    </View>
  ));
}

/** Below it, and between it and the map. */
const LEGEND_MARGIN = 12;

const styles = StyleSheet.create({
  legend: {
    position: 'absolute',
    left: 12,
    right: 16,
    bottom: LEGEND_MARGIN,
    flexDirection: 'row',
    gap: 8,
    pointerEvents: 'none',
  },
  unseen: { opacity: 0 },
  entry: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    padding: 8,
    borderRadius: 4,
    backgroundColor: 'rgba(255, 255, 255, 0.94)',
  },
  tight: { paddingHorizontal: 6, paddingVertical: 4, borderTopWidth: 4 },
  swatch: { width: 12, height: 12 },
  words: { flex: 1 },
  text: { fontSize: 12, lineHeight: 16, color: '#374151' },
});
