/*
 * Shows a job's map with the picture of its coverage laid over it, and tells the caller when both
 * are done. Two things must be known before anything is drawn: the size of the card, from its
 * layout, and the pixel size of the map, from usePicture. From these fitMap makes one function
 * that places both pictures at the same scale. Only then are the images mounted, and their load or
 * error settles them. Once the card is measured and the pictures are settled, `onDrawn` is called.
 */
import { useCallback, useEffect, useState } from 'react';
import { Image, StyleSheet, View } from 'react-native';
import type { CleanReportJob } from '@/api/task';
import { mapImageUri } from '@/components/map-scene/map-image';
import { robotMaps } from '@/components/map-scene/map-sources';
import { resolveTaskJobReport } from '@/components/reports/cloud-report';
import { colors } from '@/components/theme/colors';
import { ThemedText } from '@/components/theme/ThemedText';
import { logFailure } from '@/lib/log';
import { toSafeNumber, withUnit } from '@/lib/values';
import type { Size } from '@/src/skiav1/graphics/types';
import { type FloorPicture, fitMap } from './card-layout';

interface JobMapCardProps {
  job: CleanReportJob;
  /** All its pictures are drawn, or have failed. */
  onDrawn?: () => void;
}

/** Paths in reports are those of the robot; a signed address stays as it is. */
const uriOf = (address: string | null | undefined) =>
  mapImageUri({ address: address ?? '', version: null }, robotMaps.baseAddress());

/** Where a job ran and what it covered, as plain pictures: they can be captured. */
export function JobMapCard({ job, onDrawn }: JobMapCardProps) {
  const report = resolveTaskJobReport(job);
  const { avatar, original } = report?.mapInfo ?? {};
  const map = usePicture(uriOf(avatar), toSafeNumber(original?.x), toSafeNumber(original?.y));
  // `||` rather than `??`, so that an empty reportImgUrl also gives way to mergedImgUrl.
  const coverage = usePicture(
    uriOf(job.reportImgUrl || job.mergedImgUrl),
    report?.originX ?? 0,
    report?.originY ?? 0,
  );
  // Null until the first layout with a width, which holds back both the pictures and `onDrawn`.
  const [card, setCard] = useState<Size | null>(null);
  // A function from picture to box, or null while either size is unknown. The coverage goes
  // through the map's scale, not one of its own, or it would be stretched over the whole card.
  const boxOf = card && map.place && fitMap(card, map.place);

  // Without a map there is no place for what was covered.
  const isDrawn = card !== null && map.isSettled && (coverage.isSettled || !map.place);
  // Runs after the commit, so the caller isn't called in the middle of a render. It runs again
  // when `onDrawn` is a new function while all is drawn, so the caller should keep that function
  // stable or bear repeated calls.
  useEffect(() => {
    if (isDrawn) onDrawn?.();
  }, [isDrawn, onDrawn]);

  // The map comes first in the array, so the coverage is painted on top of it.
  return (
    <View
      style={styles.card}
      onLayout={({ nativeEvent: { layout } }) => {
        if (layout.width > 0) setCard({ width: layout.width, height: layout.height });
      }}
    >
      {[map, coverage].map(
        ({ uri, place, settle }, i) =>
          boxOf &&
          place && (
            <Image
              key={i === 0 ? 'map' : 'coverage'}
              source={{ uri }}
              resizeMode="cover"
              fadeDuration={0}
              onLoad={settle}
              onError={settle}
              style={[styles.picture, boxOf(place)]}
            />
          ),
      )}
      <ThemedText isFramed numberOfLines={2} style={styles.name}>
        {`${job.mapInfo?.name || '-'}/${withUnit(job.mapInfo?.floor, 'F')}`}
      </ThemedText>
    </View>
  );
}

/** A picture of the floor; x and y of its lower left corner in metres. */
function usePicture(uri: string, x: number, y: number) {
  const [size, setSize] = useState<Size | null>(null);
  // Without an address there is nothing to wait for, so such a picture starts out settled and
  // can't hold back `onDrawn`.
  const [isSettled, setSettled] = useState(!uri);
  // Keeps its identity, because the effect below depends on it and would otherwise ask for the
  // size after each render.
  const settle = useCallback(() => setSettled(true), []);
  useEffect(() => {
    if (!uri) return;
    const fail = (error: unknown) => {
      logFailure('[report-picture]', error);
      settle();
    };
    // Getting the size doesn't settle the picture; that is left to the Image, which can be mounted
    // now that its place is known. A failure must settle it here, since without a size no Image
    // will ever report.
    Image.getSize(uri, (width, height) => setSize({ width, height }), fail);
  }, [uri, settle]);
  const place: FloorPicture | null = size && { ...size, origin: { x, y } };
  return { uri, place, isSettled, settle };
}

const styles = StyleSheet.create({
  card: {
    height: 200,
    marginTop: 12,
    borderRadius: 8,
    overflow: 'hidden',
    backgroundColor: '#D1D5DB',
  },
  picture: { position: 'absolute' },
  name: {
    position: 'absolute',
    top: 12,
    left: 12,
    maxWidth: '70%',
    paddingHorizontal: 8,
    paddingVertical: 4,
    borderWidth: 1,
    borderRadius: 6,
    borderColor: colors.border,
    backgroundColor: 'rgba(255, 255, 255, 0.96)',
    fontSize: 12,
    lineHeight: 16,
  },
});
