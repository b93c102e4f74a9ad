/*
 * Runs the plan list and task start helpers as plain functions, with nothing rendered. Its plans
 * come from createLocalPlanning, which puts their vertices at a random place, so the assertions
 * look at names, order, types and vertex counts, not at coordinates.
 */
import { getTaskModeOptions } from '@/config/robot-features';
import { PLAN_TYPE } from '../graphics/plan-types';
import { createLocalPlanning } from './local-planning';
import {
  buildPlanningSceneData,
  createNextPlanName,
  getPlanIconName,
  getPlanningTypeOptions,
  getPlanTypeI18nKey,
  sortPlanningList,
} from './plan-list';
import {
  buildTaskStartSummary,
  findSelectedTaskMode,
  resolveInitialTaskSelection,
} from './task-start';

/**
 * The time comes after the spread, so that it replaces the current one that createLocalPlanning
 * writes.
 */
const plan = (
  planName: string,
  lastUpdated: string | number,
  planType: number = PLAN_TYPE.RECORD_AREA,
) => ({
  ...createLocalPlanning({ mapId: 'm', planName, planType }),
  lastUpdated,
});

// The server's text names no zone. Even read at UTC−12 it is 06:50 on the 29th in UTC, before noon
// of that day, so the order does not hang on the zone. An unreadable time counts as 0 and sorts
// last.
test('the newest plan comes first, whichever way its time is written', () => {
  const plans = [
    plan('odd', 'yesterday'),
    plan('server', '2026-04-28 18:50:18'),
    plan('iso', '2026-04-30T00:00:00.000Z'),
    plan('number', Date.UTC(2026, 3, 29, 12)),
    plan('old', '2025-12-01 08:00:00'),
  ];
  expect(sortPlanningList(plans).map((p) => p.planName)).toEqual([
    'iso',
    'number',
    'server',
    'old',
    'odd',
  ]);
});

test('a new plan gets the next name of its map', () => {
  const plans = [plan('Planning001', ''), plan(' Planning004 ', ''), plan('Hall 9', '')];
  // The highest number counts, not how many plans there are: 4 gives 005, and the gap at 002 and
  // 003 stays.
  expect(createNextPlanName(plans, 'Planning', 'en_US')).toBe('Planning005');
  expect(createNextPlanName([], 'Planning', 'en_US')).toBe('Planning001');
});

test('the types on offer', () => {
  const offered = (...allowed: [boolean, boolean]) =>
    getPlanningTypeOptions(...allowed).map((option) => option.value);
  expect(offered(false, false)).toEqual([2, 0]);
  expect(offered(true, true)).toEqual([2, 0, 3, 1, 6]);
  // INSPECTION has no label entry and is no area type, so both lookups take their fallback.
  expect([getPlanTypeI18nKey(PLAN_TYPE.INSPECTION), getPlanIconName(PLAN_TYPE.INSPECTION)]).toEqual(
    ['plan', 'git-branch-outline'],
  );
});

test('an unsaved plan can be drawn: an area closed, a route open', () => {
  const plans = [plan('area', ''), plan('route', '', PLAN_TYPE.RECORD_LINE)];
  const { graphics } = buildPlanningSceneData(plans);
  expect(
    graphics.map((graphic) => [graphic.type, 'points' in graphic && graphic.points.length]),
  ).toEqual([
    ['polygon', 4],
    ['line', 3],
  ]);
});

test('what a task is started with', () => {
  expect(resolveInitialTaskSelection([])).toEqual({ taskModeValue: 3, taskLevelValue: 1 });
  const options = getTaskModeOptions('Q7');
  const moving = findSelectedTaskMode(options, 1);
  expect(resolveInitialTaskSelection(moving ? [moving] : [])).toEqual({
    taskModeValue: 1,
    taskLevelValue: 1,
  });
  const summary = (mode: number, level: number) =>
    buildTaskStartSummary(findSelectedTaskMode(options, mode), level);
  // Mode 9 is not on offer, so the lookup gives null and the hint. Mode 3 has no level 5, so its
  // level label is left out.
  expect([summary(9, 1), summary(3, 2), summary(3, 5)]).toEqual([
    { emptyLabelKey: 't_task_start_mode_not_selected' },
    { modeLabelKey: 't_wash_floor', levelLabelKey: 't_strong' },
    { modeLabelKey: 't_wash_floor' },
  ]);
});
