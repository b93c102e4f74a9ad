import { PointType } from '@/config/point-types';
import { keepItem } from './items';
import { type FloorMap, findMap, type Point } from './maps';
import type { Part, World } from './part';
import { findPile, type MapPoint } from './points';
import { idle, placeOf, type Robot, STATE } from './robots';

/** A robot draws a map of what it passes. */
export interface MapRecording {
  robotId: string;
  /** What the user has settled: its image grows with the drive. */
  map: FloorMap;
  /** The map that it extends, whose ground it shows from the start. */
  originMapId?: string;
  /** Where it began, in the building, and whether the robot has been away from there. */
  from: Point;
  hasLeft: boolean;
  /** It came back: an extension can be finished. */
  isClosed: boolean;
  /** Seconds until the robot begins to report it. */
  silent: number;
  /** The robot has stopped in the middle: it reports nothing, and won't begin another. */
  isBroken?: boolean;
  /** It is finished: seconds until the robot has saved the map, and no longer reports a recording. */
  saving?: number;
}

interface MapRecordings {
  mapRecordings: MapRecording[];
  /** Seconds from the start of a recording to the robot's first report. */
  recordingDelay: number;
  /** Seconds that a robot needs to save a map. */
  savingTime: number;
}

declare module './part' {
  interface World extends MapRecordings {}
}

/** How far the laser shows the floor around the robot, in metres. */
const SIGHT = 1.5;
const EDGE = 1;
/** How near the robot must come to where it began. */
const CLOSE = 1;

const sides = ({ origin, size }: FloorMap) => ({
  left: origin.x,
  bottom: origin.y,
  right: origin.x + size.width,
  top: origin.y + size.height,
});

/** Adds what the robot sees from a place, in metres on the map. */
function see(map: FloorMap, { x, y }: Point) {
  if (map.round.some((seen) => Math.hypot(seen.x - x, seen.y - y) < SIGHT / 2)) return;
  map.round.push({ x, y });
  map.open.push([x - SIGHT, y - SIGHT, 2 * SIGHT, 2 * SIGHT]);
  const { left, bottom, right, top } = sides(map);
  const reach = SIGHT + EDGE;
  // Whole metres, so that what has been drawn keeps its pixels.
  map.origin = {
    x: Math.min(left, Math.floor(x - reach)),
    y: Math.min(bottom, Math.floor(y - reach)),
  };
  map.size = {
    width: Math.max(right, Math.ceil(x + reach)) - map.origin.x,
    height: Math.max(top, Math.ceil(y + reach)) - map.origin.y,
  };
}

/** Whether a place lies on the open floor of a map. */
const isOn = (map: FloorMap | undefined, { x, y }: Point) =>
  map?.open.some(
    ([left, bottom, width, height]) =>
      x >= left && x <= left + width && y >= bottom && y <= bottom + height,
  );

const mapRecordingOf = ({ mapRecordings }: World, robotId: string) =>
  mapRecordings.find((each) => each.robotId === robotId);

/** What the robot reports of it, or nothing. */
export function reportedRecording(world: World, robotId: string) {
  const recording = mapRecordingOf(world, robotId);
  return recording && !recording.isBroken && recording.silent <= 0 ? recording : undefined;
}

export const mapRecordings: Part<MapRecordings> = {
  begin: () => ({ mapRecordings: [], recordingDelay: 0, savingTime: 0 }),
  scenes: {
    /** The robot of "demo" is recording a new map. */
    'recording-map': (world) => {
      Object.assign(world.robots[0]!, idle);
      startMapRecording(world, world.robots[0]!, { name: 'New wing', floor: '1' });
    },
    /** It has stopped in the middle of one, and begins another only after that is cancelled. */
    'unfinished-map': (world) => {
      Object.assign(world.robots[0]!, idle);
      startMapRecording(world, world.robots[0]!, { name: 'New wing', floor: '1' });
      world.mapRecordings[0]!.isBroken = true;
      world.robots[0]!.mapBegins = undefined;
    },
    /** The robot of "demo" waits. It tells of a recording only after three seconds. */
    'late-recording': (world) => {
      Object.assign(world.robots[0]!, idle);
      world.recordingDelay = 3;
    },
  },
  pass(world, seconds) {
    for (const recording of world.mapRecordings) {
      if (recording.saving !== undefined) {
        recording.saving -= seconds;
        if (recording.saving <= 0) keepMap(world, recording);
        continue;
      }
      const robot = world.robots.find(({ id }) => id === recording.robotId);
      const place = robot && placeOf(world, robot);
      if (!place || recording.isBroken) continue;
      recording.silent -= seconds;
      const begins = robot.mapBegins ?? { x: 0, y: 0 };
      const seen = { x: place.x - begins.x, y: place.y - begins.y };
      if (!isOn(findMap(world, recording.originMapId), seen)) see(recording.map, seen);
      const way = Math.hypot(place.x - recording.from.x, place.y - recording.from.y);
      if (way > 2 * CLOSE) recording.hasLeft = true;
      else if (recording.hasLeft && way < CLOSE) recording.isClosed = true;
    }
  },
};

interface Settings {
  name: string;
  /** "" when unknown. */
  floor: string;
  identifyTriangle?: boolean;
  /** Of the map that is extended. */
  originMapId?: string;
}

/** Gives why not, or nothing. */
export function startMapRecording(world: World, robot: Robot, settings: Settings) {
  const { name, floor, identifyTriangle = false, originMapId } = settings;
  const isExtension = originMapId !== undefined;
  const former = findMap(world, originMapId);
  const from = placeOf(world, robot);
  if (robot.state === STATE.offline || !from) return 'The robot is out of reach';
  if (robot.taskSeconds !== undefined) return 'The robot is working';
  if (mapRecordingOf(world, robot.id)) return 'There is an unfinished recording on the robot';
  if (isExtension && !former) return 'No such map';
  if (former && former.id !== robot.mapId) return 'The robot is on another map';
  if (identifyTriangle && !isExtension && !findPile(world, robot, robot.mapId)) {
    return 'There is no charging pile';
  }
  // A new map begins where the robot stands.
  robot.mapBegins = isExtension ? undefined : { x: from.x, y: from.y };
  const begin = { x: 0, y: 0 };
  const map: FloorMap = {
    id: '',
    name,
    floor,
    origin: { ...(former?.origin ?? begin) },
    size: { ...(former?.size ?? { width: 0, height: 0 }) },
    open: structuredClone(former?.open ?? []),
    pillars: structuredClone(former?.pillars ?? []),
    round: structuredClone(former?.round ?? []),
    identifyTriangle: former?.identifyTriangle ?? identifyTriangle,
    type: former?.type ?? Number(identifyTriangle),
    changed: Date.now(),
    corrections: former?.corrections ?? 0,
  };
  if (!isExtension) see(map, begin);
  world.mapRecordings.push({
    robotId: robot.id,
    map,
    originMapId,
    from,
    hasLeft: false,
    isClosed: false,
    silent: world.recordingDelay,
  });
}

const beginOf = ({ identifyTriangle }: FloorMap): Omit<MapPoint, 'id' | 'mapId'> => ({
  name: identifyTriangle ? 'charging' : 'start',
  type: identifyTriangle ? PointType.CHARGING : PointType.START,
  x: 0,
  y: 0,
  z: 0,
  heading: 0,
  elevatorIds: [],
});

function drop(world: World, recording: MapRecording) {
  world.mapRecordings = world.mapRecordings.filter((each) => each !== recording);
  const robot = world.robots.find(({ id }) => id === recording.robotId);
  if (robot) robot.mapBegins = undefined;
}

/** Keeps the map, or discards it. Gives why not, or nothing. */
export function endMapRecording(world: World, robot: Robot, isKept: boolean) {
  const recording = mapRecordingOf(world, robot.id);
  if (!recording) return 'No map is being recorded';
  const { originMapId, isClosed, isBroken } = recording;
  if (isKept && isBroken) return 'The recording is broken';
  const isOpen = originMapId !== undefined && !isClosed;
  if (isKept && isOpen) return 'Drive the robot back to where it began';
  if (!isKept) drop(world, recording);
  else if (world.savingTime) recording.saving = world.savingTime;
  else keepMap(world, recording);
}

function keepMap(world: World, recording: MapRecording) {
  const { map, originMapId } = recording;
  drop(world, recording);
  // A way needs two ends.
  if (map.round.length === 1) map.round.push({ x: SIGHT / 2, y: 0 });
  const ids = [...world.maps, ...world.offeredMaps].map(({ id }) => Number(id));
  const mapId = String(Math.max(...ids) + 1);
  keepItem(world.maps, { ...map, id: mapId, changed: Date.now() });
  const points = originMapId
    ? world.points.filter((point) => point.mapId === originMapId)
    : [beginOf(map)];
  for (const point of points) keepItem(world.points, { ...point, id: '', mapId });
}
