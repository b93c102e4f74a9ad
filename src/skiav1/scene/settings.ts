import { DEFAULT_GRID_SPACING } from '../constants';
import type { SceneInteractionConfig } from '../graphics/types';

/** Half a metre, one, two, then no grid. */
const GRID_SPACINGS = [DEFAULT_GRID_SPACING / 2, DEFAULT_GRID_SPACING, DEFAULT_GRID_SPACING * 2, 0];

/** A spacing that is not in the cycle leads to its start. */
export const getNextGridSpacing = (current: number) =>
  GRID_SPACINGS[(GRID_SPACINGS.indexOf(current) + 1) % GRID_SPACINGS.length]!;

export const DEFAULT_SCENE_INTERACTION_CONFIG: Readonly<SceneInteractionConfig> = {
  clearShapeSelectionOnBlankTapInEdit: true,
  clearPointSelectionOnBlankTapInEdit: true,
  clearPlanningSelectionOnBlankTapInEdit: true,
  allowSwitchShapeSelectionInEdit: true,
  allowSwitchPointSelectionInEdit: true,
  allowSwitchPlanningSelectionInEdit: true,
};

/** The rules of `base`, with those that are given; undefined gives none. */
export const resolveSceneInteractionConfig = (
  given: Partial<SceneInteractionConfig> = {},
  base: Readonly<SceneInteractionConfig> = DEFAULT_SCENE_INTERACTION_CONFIG,
): SceneInteractionConfig => ({
  ...base,
  ...Object.fromEntries(Object.entries(given).filter(([, isOn]) => isOn !== undefined)),
});
