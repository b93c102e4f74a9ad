/*
 * Gives each sketchpad tool the key of its translated name, and builds the status text from that
 * name, a count and whether a save is running.
 */
import type { AppTranslation, TextKey } from '@/locales';
import type { SketchpadTool } from './sketch';

/**
 * Typed as a full Record, so a tool added to SketchpadTool does not compile until it has a label
 * here.
 */
export const TOOL_LABELS: Record<SketchpadTool, TextKey> = {
  move: 't_sketchpad_tool_move',
  brush: 't_sketchpad_tool_brush',
  eraser: 't_sketchpad_tool_eraser',
  line: 't_sketchpad_tool_line',
};

/** What the hint above the canvas says. */
export const getSketchpadStatusText = (
  t: AppTranslation['t'],
  tool: SketchpadTool,
  count: number,
  isSaving: boolean,
) =>
  t(isSaving ? 't_sketchpad_status_text_saving' : 't_sketchpad_status_text', {
    tool: t(TOOL_LABELS[tool]),
    count,
  });
