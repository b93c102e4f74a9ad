/*
 * Holds what both servers share about recordings: the state they send while one runs, and the
 * commands that start and end it. A command goes to the world, which returns a reason if it
 * refuses, and that reason becomes the answer.
 */
import type { PlanningDto, RecordPlanState } from '@/src/skiav1/converters/types';
import { drawMap } from './map-image';
import { planRecord } from './plan-record';
import { ok, refuse } from './wire';
import type { World } from './world';
import { endMapRecording, type MapRecording, startMapRecording } from './world/map-recordings';
import { findMap } from './world/maps';
import type { Robot } from './world/robots';
import {
  endRouteRecording,
  type RouteRecording,
  startRouteRecording,
} from './world/route-recordings';

/** What both servers tell of a map that is being recorded. */
export const mapProgress = ({ map, originMapId, isClosed }: MapRecording) => ({
  config: { origin: [map.origin.x, map.origin.y] },
  bytes: drawMap(map).toString('base64'),
  mapRecordingStatus: 1,
  closedLoopStatus: isClosed,
  mapName: map.name,
  method: originMapId === undefined ? 0 : 2,
  exploreReturning: false,
});

/**
 * The plan's usual record with the recording's spacing and status added. If its map isn't found,
 * the map name is left empty.
 */
export const routeState = (
  { plan, interval }: RouteRecording,
  world: World,
): RecordPlanState & PlanningDto => ({
  ...planRecord(plan, findMap(world, plan.mapId)?.name ?? ''),
  interval,
  status: 0,
});

/**
 * No reason means success; a reason becomes a 400 with that text.
 */
const answer = (why: string | undefined) => (why ? refuse(400, why) : ok());

/** `status` 0 starts, 1 finishes, 2 cancels. */
export function commandMapRecording(
  world: World,
  robot: Robot | undefined,
  status: unknown,
  settings: Parameters<typeof startMapRecording>[2],
) {
  if (!robot) return refuse(400, 'No such robot');
  // Compared as text, so that 0 and "0" both start a recording.
  if (String(status) === '0') return answer(startMapRecording(world, robot, settings));
  // Only 1 finishes; any other status cancels.
  return answer(endMapRecording(world, robot, String(status) === '1'));
}

/**
 * Status 0 starts. Any other value ends the recording, and the world isn't told which one it was.
 */
export function commandRouteRecording(
  world: World,
  robot: Robot | undefined,
  status: unknown,
  settings: Parameters<typeof startRouteRecording>[2],
) {
  if (!robot) return refuse(400, 'No such robot');
  if (String(status) === '0') return answer(startRouteRecording(world, robot, settings));
  return answer(endRouteRecording(world, robot));
}
