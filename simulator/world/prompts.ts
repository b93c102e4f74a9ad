import type { Part } from './part';

interface Prompts {
  /** Voice prompts that users have replaced: "101 en_US start.wav". */
  ownPrompts: Set<string>;
}

declare module './part' {
  interface World extends Prompts {}
}

export const prompts: Part<Prompts> = { begin: () => ({ ownPrompts: new Set() }) };

/** What a robot says, by the file's name. */
export const PROMPTS: Record<string, string> = {
  'start.wav': 'Said when a task starts',
  'finish.wav': 'Said when a task is done',
  'excuse_me.wav': 'Asks people to make way',
  'low_battery.wav': 'Said on the way back to the charging point, when the battery is low',
  'beep.wav': '',
};

/** By the fleet server's codes. Nobody has recorded any in Russian. */
export const PROMPT_LANGUAGES = ['zh_CN', 'zh_HK', 'en_US', 'ja_JP'];
