/*
 * Assembles a world from its parts and lets time pass in it. Each part gives its own fields at the
 * start, may change the world for a named scene, and may act as seconds go by. The order of the
 * list is the order in which parts do all this.
 */
import { consumables } from './consumables';
import { corrections } from './corrections';
import { crowds } from './crowds';
import { imports } from './imports';
import { localRobot } from './local-robot';
import { mapRecordings } from './map-recordings';
import { maps } from './maps';
import { networks } from './networks';
import { notices } from './notices';
import { params } from './params';
import type { Part, World } from './part';
import { passwords } from './passwords';
import { people } from './people';
import { plans } from './plans';
import { points } from './points';
import { prompts } from './prompts';
import { relocalisation } from './relocalisation';
import { robots } from './robots';
import { routeRecordings } from './route-recordings';
import { runs } from './runs';
import { selfCheck } from './self-check';
import { steering } from './steering';
import { tasks } from './tasks';
import { vendors } from './vendors';
import { watching } from './watching';
import { zones } from './zones';

export type { World };

const parts: Part<object>[] = [
  // One a line: each new part adds its own.
  consumables,
  corrections,
  crowds,
  imports,
  localRobot,
  mapRecordings,
  maps,
  networks,
  notices,
  params,
  passwords,
  people,
  plans,
  points,
  prompts,
  relocalisation,
  robots,
  routeRecordings,
  runs,
  selfCheck,
  steering,
  tasks,
  vendors,
  watching,
  zones,
];

/** A new world, as the scene has it; "default" changes nothing. */
export function openScene(name: string): World {
  // `Object.assign` gives `any` here, so the compiler won't notice if a part is left out of the
  // list and its fields are missing.
  const world: World = Object.assign({ live: true }, ...parts.map((part) => part.begin()));
  // Several parts may know the same scene name; then all their changes apply.
  const changes = parts.flatMap(({ scenes }) => scenes?.[name] ?? []);
  if (changes.length === 0 && name !== 'default') {
    const names = parts.flatMap(({ scenes }) => Object.keys(scenes ?? {}));
    throw new Error(`No scene "${name}"; there are: default, ${[...new Set(names)].join(', ')}`);
  }
  // Changes run only after every part has begun, because a scene may touch the fields of others:
  // "recording-map" needs the robots.
  for (const change of changes) change(world);
  return world;
}

export function passTime(world: World, seconds: number) {
  // A part without `pass` is skipped.
  for (const part of parts) part.pass?.(world, seconds);
}
