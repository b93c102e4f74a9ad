/*
 * Rows for `en_US` and `zh_CN`; other languages get these texts through the English fallback.
 */
import type { ShortRow } from './row';

export const ENGLISH_AND_CHINESE = {
  t_task_manage_repetition_max: ['Execution count cannot exceed 99', '执行次数不能超过 99 次'],
  t_task_manage_repetition_min: ['Execution count must be at least 1', '执行次数不能少于 1 次'],
} satisfies Record<string, ShortRow>;
