/*
 * Turns the plans and walls of the simulated world into the records that clients receive. Times
 * become local text, headings become quaternions about the vertical axis, and heights are filled
 * in as 0.
 */
import type { PlanningDto, WallDto } from '@/src/skiav1/converters/types';
import type { Plan, Wall } from './world/plans';

/** "2026-04-28 18:50:18", local time. */
export const timeText = (ms: number) => {
  // toISOString writes UTC, so the time is shifted by the local offset first. At UTC+2 the offset
  // is -120 minutes, and 16:50:18 UTC is written as 18:50:18.
  const date = new Date(ms - new Date(ms).getTimezoneOffset() * 60_000);
  return date.toISOString().slice(0, 19).replace('T', ' ');
};

/** A plan as both the fleet server and the robot send it. */
export const planRecord = (plan: Plan, mapName: string): PlanningDto => ({
  planId: plan.id,
  mapId: plan.mapId,
  mapName,
  planName: plan.name,
  planType: plan.type,
  planDesc: null,
  lastUpdated: timeText(plan.changed),
  createdBy: null,
  deleted: 0,
  points: plan.vertices.map(({ x, y, heading }, i) => ({
    pointId: `${plan.id}-${i}`,
    mapId: plan.mapId,
    pointName: `point_name${i + 1}`,
    pointType: 0,
    position: { x, y, z: 0 },
    orientation: { x: 0, y: 0, z: Math.sin(heading / 2), w: Math.cos(heading / 2) },
    robotId: null,
  })),
});

/**
 * A wall has its plan's time of change. Corners (1,2) and (3,4) give the pointSeq "1,2,0,3,4,0".
 */
export const wallRecord = (wall: Wall, plan: Plan): WallDto => ({
  wallId: wall.id,
  planId: plan.id,
  wallName: wall.name,
  createdBy: null,
  pointSeq: wall.corners.map(({ x, y }) => `${x},${y},0`).join(','),
  wallDesc: null,
  expansion: wall.expansion,
  lastUpdated: timeText(plan.changed),
  points: wall.corners.map(({ x, y }) => ({ x, y, z: 0 })),
  deleted: 0,
});
