import { useMemo } from 'react';
import { getTaskModeOptions } from '@/config/robot-features';

/** One level of one task mode, as "3-2"; "" is none. */
export type GearModeId = string;

export const createGearModeId = (mode: number, level: number): GearModeId => `${mode}-${level}`;

/** The same list until the robot is another one, or tells more of itself. */
export const useModeOptions = (model: string, dustMopVacuumParamsSupport: unknown) =>
  useMemo(
    () => getTaskModeOptions(model, { dustMopVacuumParamsSupport }),
    [model, dustMopVacuumParamsSupport],
  );
