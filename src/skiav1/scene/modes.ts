/*
 * Assigns each scene mode to the layer that takes its taps, and answers questions about modes from
 * that one table.
 */
import type { SceneMode } from '../graphics/types';

/** What takes the taps. */
export type SceneLayer = 'shape' | 'point' | 'planning';

/**
 * The `Record` type demands an entry per mode, so a new one does not compile until its layer is
 * settled.
 */
const LAYERS: Readonly<Record<SceneMode, SceneLayer | null>> = {
  navigate: null,
  select: 'shape',
  editVertex: 'shape',
  selectPoint: 'point',
  editPoint: 'point',
  selectPlanning: 'planning',
  selectStaticPlanning: 'planning',
  editPlanning: 'planning',
};

export const getSceneLayer = (mode: SceneMode) => LAYERS[mode];

export const isShapeMode = (mode: SceneMode) => LAYERS[mode] === 'shape';
export const isPointMode = (mode: SceneMode) => LAYERS[mode] === 'point';
export const isPlanningMode = (mode: SceneMode) => LAYERS[mode] === 'planning';
/**
 * Narrower than `isPlanningMode`, which also holds for "selectPlanning" and "editPlanning".
 */
export const isStaticPlanningMode = (mode: SceneMode) => mode === 'selectStaticPlanning';
