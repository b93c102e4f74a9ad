/*
 * Shows the map of one job above the list of the run's jobs, where pressing a row chooses another.
 * The parent holds both the loaded jobs and the chosen place, so this component keeps no state of
 * its own. A failed load replaces map and list; while loading, both stay and show that they wait.
 */
import { Image, ScrollView, StyleSheet, View } from 'react-native';
import type { CleanReportJob } from '@/api/task';
import { StatePanel } from '@/components/page/StatePanel';
import type { Load } from '@/components/page/use-load';
import { cloudJobMap } from '@/components/reports/job-map';
import { ReportMap } from '@/components/reports/ReportMap';
import { colors } from '@/components/theme/colors';
import { useTextScale } from '@/components/theme/letters';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { Pressable } from '@/components/widgets/Pressable';
import { useAppTranslation } from '@/locales';
import { planStatusObj, planTypeImgObj, planTypeTextObj } from '@/src/skiav1/graphics/icons';

interface JobQueueProps {
  jobs: Load<CleanReportJob[]>;
  /** By their place: ids may be missing, or there twice. */
  chosen: number;
  onChoose: (place: number) => void;
}

/**
 * Multiplied by the text scale, so the list keeps room for a row with large letters: at 1.5 it is
 * at least 120 high.
 */
const ROOM_FOR_ROW = 80;

/** The jobs of a run, one of them on its map. */
export function JobQueue({ jobs, chosen, onChoose }: JobQueueProps) {
  // Undefined while nothing is loaded, or if the list has no such place; the map then gets no job
  // and an empty name.
  const job = jobs.data?.[chosen];
  // Stands before the early return because hooks must run on every render.
  const minHeight = ROOM_FOR_ROW * useTextScale();
  // In the small list its button would be out of sight.
  if (jobs.state === 'failed') return <StatePanel of={jobs} />;
  // The chosen place is the map's key, so another choice mounts a new map and nothing of the
  // former job's view is carried over.
  return (
    <>
      <View style={styles.map}>
        <ReportMap
          key={chosen}
          job={job ? cloudJobMap(job) : null}
          mapName={job?.mapInfo?.name ?? ''}
          showsCoverage
          isWaiting={jobs.state === 'loading'}
        />
      </View>
      <ScrollView style={[styles.list, { minHeight }]} contentContainerStyle={styles.content}>
        <StatePanel of={jobs} compact />
        {jobs.data?.map((row, place) => (
          <JobRow
            key={String(place)}
            job={row}
            isChosen={place === chosen}
            onPress={() => onChoose(place)}
          />
        ))}
      </ScrollView>
    </>
  );
}

interface JobRowProps {
  job: CleanReportJob;
  isChosen: boolean;
  onPress: () => void;
}

function JobRow({ job: { name, type, status }, isChosen, onPress }: JobRowProps) {
  const { t } = useAppTranslation();
  // A missing type is looked up as -1, while type 0 keeps its own entry. Without a text its line
  // is left out; the image keeps its 30 by 30 box, so the names stay in line.
  const [typeImage, typeText] = [planTypeImgObj[type ?? -1], planTypeTextObj[type ?? -1]];
  const statusImage = planStatusObj[Number(status)];
  return (
    <Pressable
      accessibilityRole="radio"
      aria-checked={isChosen}
      onPress={onPress}
      style={fading(styles.row, isChosen && styles.chosen)}
    >
      <Image source={typeImage} style={styles.type} />
      <View style={styles.names}>
        <ThemedText style={styles.name}>{name}</ThemedText>
        {typeText && <ThemedText style={styles.typeText}>{t(typeText)}</ThemedText>}
      </View>
      {statusImage && <Image source={statusImage} style={styles.status} />}
    </Pressable>
  );
}

/**
 * Map and list share the height 3 to 2, until the list's least height asks for more.
 */
const styles = StyleSheet.create({
  map: { flex: 3, borderRadius: 12, overflow: 'hidden' },
  list: { flex: 2, borderRadius: 12, backgroundColor: colors.white },
  content: { flexGrow: 1, padding: 8, gap: 4 },
  row: {
    minHeight: 56,
    paddingHorizontal: 12,
    paddingVertical: 6,
    gap: 12,
    flexDirection: 'row',
    alignItems: 'center',
    borderRadius: 8,
  },
  chosen: { backgroundColor: 'rgba(57,120,246, 0.2)' },
  type: { width: 30, height: 30 },
  names: { flex: 1 },
  name: designTokens.SECTION_TITLE_TEXT_STYLE,
  typeText: { fontSize: 12, lineHeight: 18, color: designTokens.TEXT_COLOR_SECONDARY },
  status: { width: 20, height: 20 },
});
