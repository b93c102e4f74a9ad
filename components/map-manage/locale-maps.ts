import type { MapItem } from '@/api-locale/map';
import { mapImageUri } from '@/components/map-scene/map-image';
import { isRobotReturningState } from '@/config/robot-states';
import { wordsOf } from '@/lib/values';
import type { TextKey } from '@/locales';
import type { LocalRobotState } from '@/stores/locale/robot-store';

export interface MapRow extends MapItem {
  /** Another one at each load, so that the picture is loaded anew; "" without a picture. */
  imageUri: string;
}

export const toRows = (maps: readonly MapItem[], base: string): MapRow[] =>
  maps.map((map) => ({
    ...map,
    mapId: wordsOf(map.mapId),
    imageUri: mapImageUri({ address: map.mapUrl }, base),
  }));

/** The others stay in the robot's order. */
export function withFirst(rows: MapRow[], mapId: string): MapRow[] {
  const first = rows.find((row) => row.mapId === mapId);
  return first ? [first, ...rows.filter((row) => row !== first)] : rows;
}

/** Why these maps can't be deleted now. */
export function whyKept(
  mapIds: string[],
  { baseInfo, realtime }: Pick<LocalRobotState, 'baseInfo' | 'realtime'>,
): TextKey | undefined {
  const hasReturnMap = mapIds.includes(baseInfo.returnMapId);
  if (realtime.haveTaskRunning && (hasReturnMap || mapIds.includes(baseInfo.robotMapId))) {
    return 't_map_manage_delete_protected_map_with_running_task';
  }
  if (hasReturnMap && isRobotReturningState(realtime.robotState)) {
    return 't_map_manage_delete_return_map_blocked';
  }
}
