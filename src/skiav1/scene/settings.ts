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

export const resolveSceneInteractionConfig = (
  partial?: Partial<SceneInteractionConfig>,
): SceneInteractionConfig => ({ ...DEFAULT_SCENE_INTERACTION_CONFIG, ...partial });
