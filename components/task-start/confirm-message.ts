import { getTaskConfirmDescriptor } from '@/config/robot-features';
import { ROBOT_TYPES, type RobotModel } from '@/config/robots/models';
import type { TextKey } from '@/locales';
import type { AlertMessageLine } from '@/stores/feedback/alert';

/** One line of a question before it is translated: a text as it stands, or a text's key. */
export interface MessageLineDescriptor {
  text?: string;
  textKey?: TextKey;
  textParams?: Record<string, unknown>;
  /** Parameters that are texts themselves, by their keys. */
  textParamKeys?: Record<string, TextKey>;
  tone?: 'secondary';
}

export interface ReachabilityQuestion {
  /** What the backend says of the way to the task. */
  message?: unknown;
  /** A `TASK_MODE`. */
  taskMode: number;
  mapName?: string;
  robotType?: RobotModel;
  /** In place of a message that is empty. */
  fallbackMessage?: string;
  fallbackMessageKey?: TextKey;
}

const QUOTED = /“[^”]*”|"[^"]*"|「[^」]*」|«[^»]*»/;

/** What the user is asked before a task starts: the backend's words, and a hint on the task mode. */
export function buildReachabilityConfirmMessage({
  message,
  taskMode,
  mapName = '',
  robotType = ROBOT_TYPES.Q7,
  fallbackMessage = '',
  fallbackMessageKey,
}: ReachabilityQuestion): MessageLineDescriptor[] {
  const words = typeof message === 'string' ? message.trim() : '';
  if (typeof message !== 'string' || !words) {
    if (fallbackMessage) return [{ text: fallbackMessage }];
    return [{ textKey: fallbackMessageKey || 't_is_start_task' }];
  }
  const name = mapName || message.match(QUOTED)?.[0] || '';
  const parts = name ? message.split(name) : [message, ''];
  const { textParts, tipKey, tipModeLabelKey } = getTaskConfirmDescriptor(
    taskMode,
    parts,
    name,
    robotType,
  );
  const lines: MessageLineDescriptor[] = [{ text: textParts.join('').trim() || words }];
  if (tipKey && tipModeLabelKey) {
    lines.push({ textKey: tipKey, textParamKeys: { value: tipModeLabelKey }, tone: 'secondary' });
  }
  return lines;
}

type Translate = (key: TextKey, params?: Record<string, unknown>) => string;

/** The lines as an alert takes them. */
export const resolveAlertMessageLines = (
  lines: MessageLineDescriptor[] | undefined,
  translate: Translate,
): AlertMessageLine[] =>
  (lines ?? []).map(({ text = '', textKey, textParams, textParamKeys = {}, tone }) => {
    const translated = Object.entries(textParamKeys).map(([name, key]) => [name, translate(key)]);
    const params = { ...textParams, ...Object.fromEntries(translated) };
    return { text: textKey ? translate(textKey, params) : text, ...(tone && { tone }) };
  });
