/*
 * Makes the two-tone icons of the realtime actions from SVG path data, each with a colour, a
 * filled shape and the lines over it. They are built once, when the module loads, and looked up by
 * action key.
 */
import type { ComponentType } from 'react';
import type { SvgProps } from 'react-native-svg';
import { twoToneDrawing } from '@/components/widgets/two-tone-drawing';
import type { RealtimeActionKey } from './task-actions';

const drawing = (colour: string, filled: string, lines: string) =>
  twoToneDrawing(filled, lines, { colour });

/**
 * A circle of radius 9 around (12, 12), drawn as two half arcs: from (12, 3) down by 18 and back.
 */
const RING = 'M12 3a9 9 0 1 0 0 18a9 9 0 1 0 0-18';

const recharge = drawing(
  '#3A77F4',
  'M5 7h12a2 2 0 0 1 2 2v6a2 2 0 0 1-2 2H5a2 2 0 0 1-2-2V9a2 2 0 0 1 2-2',
  'M8 7H5a2 2 0 0 0-2 2v6a2 2 0 0 0 2 2h2M14 7h3a2 2 0 0 1 2 2v6a2 2 0 0 1-2 2h-4M21.7 10.5v3M11.5 6l-3 6h5l-3 6',
);

/**
 * The Record type demands a drawing for each action key, so a new key does not compile without
 * one. Both charging actions share one drawing.
 */
export const actionDrawings: Record<RealtimeActionKey, ComponentType<SvgProps>> = {
  chargingPoint: recharge,
  startCharge: recharge,
  pauseClean: drawing('#E58A1F', RING, `${RING}M9.8 9v6M14.2 9v6`),
  startClean: drawing('#0E9F9A', RING, `${RING}M10 8.5v7l5.5-3.5z`),
  stopClean: drawing('#E5484D', RING, `${RING}M9.2 9.2h5.6v5.6H9.2z`),
};
