/*
 * Reads the robot to watch from the route's "item" parameter, asks for its reports by id and shows
 * the shared realtime screen in cloud mode.
 */
import { useLocalSearchParams } from 'expo-router';
import { useState } from 'react';
import type { UserMapRouteItem } from '@/components/shell/route-items';
import { readRecordParam } from '@/lib/route-record';
import { cloudRealtime } from './cloud-mode';
import { RealtimeScreen } from './RealtimeScreen';
import { useRequestedReports } from './use-requested-reports';

/** For users who may only look at robots: the one that the address names, live. */
export function WatchedRobotScreen() {
  const { item } = useLocalSearchParams<{ item?: string }>();
  // Read once, on the first render: a later change of the parameter does not change the robot.
  // Absent or partial records give empty strings, so the screen gets a complete object.
  const [watched] = useState(() => {
    const { robotInfo, mapInfo } = readRecordParam<Partial<UserMapRouteItem>>(item) ?? {};
    return { id: robotInfo?.id ?? '', name: robotInfo?.name ?? '', mapName: mapInfo?.name ?? '' };
  });
  useRequestedReports(watched.id);
  return <RealtimeScreen mode={cloudRealtime} watched={watched} />;
}
