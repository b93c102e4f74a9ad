/*
 * Guards the translation tables against mistakes that types can't see. For the languages in FULL,
 * each key of the text files goes through `faults`, which returns descriptions instead of
 * throwing, so that one run lists everything that is wrong. The languages in PARTIAL are checked
 * only where they differ from English. Further tests compare keys across files, with the source
 * code and with the iPhone's permission reasons, and texts that have to agree within one language.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { catalogues } from './catalogues';
import { languageTypeList } from './languages';
import reasons from './permission-reasons.json';
import { COMPOSED_AND_SPARE } from './texts/composed-and-spare';
import { FOUNDATION } from './texts/foundation';
import { MAINTENANCE } from './texts/maintenance';
import { MAPS_AND_DEVICES } from './texts/maps-and-devices';
import { PARTIAL } from './texts/partial';
import { PLANNING_AND_TASKS } from './texts/planning-and-tasks';
import { RECORDS_AND_SETTINGS } from './texts/records-and-settings';

const FULL = ['en_US', 'zh_CN', 'ja_JP', 'ru_RU', 'zh_TW'];

const FILES = {
  foundation: FOUNDATION,
  'maps-and-devices': MAPS_AND_DEVICES,
  'planning-and-tasks': PLANNING_AND_TASKS,
  'records-and-settings': RECORDS_AND_SETTINGS,
  maintenance: MAINTENANCE,
  'composed-and-spare': COMPOSED_AND_SPARE,
};

/**
 * The values that screens pass: a text that names another would show its braces. Texts that aren't here
 * have those of the English one.
 */
const PLACEHOLDERS: Record<string, string> = {
  t_reach_tip: 'value',
  t_reach_tip_vacuum: 'value',
  t_use_device_title: 'value',
  t_fully_charged: 'val',
  t_not_null: 'val',
  t_password_common_format: 'val',
  t_text_update: 'val',
  t_map_manage_delete_selected_count_confirm: 'count',
  t_point_edit_delete_point_confirm: 'name',
  t_planning_delete_confirm: 'val',
  t_planning_delete_confirm_with_task_count: 'count planName',
  t_clean_report_plan_area_value: 'value',
  t_clean_report_cover_area_value: 'value',
  t_clean_report_cover_rate_value: 'value',
  t_clean_report_daily_cleaned_area: 'value',
  t_clean_report_daily_average_completion_rate: 'value',
  t_sketchpad_status_text: 'count tool',
  t_sketchpad_status_text_saving: 'count tool',
  t_common_not_null: 'val',
  t_linear_laser_text: 'value',
  t_device_check_tof_calibration_confirm_message: 'val',
  t_device_check_tof_calibration_angle: 'angle',
  t_planning_deleted_with_name: 'val',
  t_map_manage_selected_count: 'count',
  t_task_manage_confirm_start_task_with_name: 'name',
  t_task_manage_selected_days_summary: 'count first second',
  t_task_manage_deleted_task_count: 'count',
  t_task_manage_delete_selected_count_confirm: 'count',
  t_weekday_selected: 'value',
  t_device_check_detected_error_count: 'count',
  t_device_check_detected_error_count_click_view: 'count',
  t_device_check_showing_error_count: 'count',
  t_device_check_abnormal_with_code: 'code',
  t_device_check_error_code: 'code',
  t_device_check_error_code_pair: 'code',
  t_home_model_with_value: 'value',
  t_home_qr_scan_ios_hint: 'password ssid',
  t_clean_report_completion_with_value: 'value',
  t_clean_report_plan_count: 'count',
  t_clean_report_daily_task_count: 'count',
  t_clean_report_daily_completed_count: 'count',
  t_clean_report_daily_canceled_count: 'count',
  t_clean_report_daily_exception_count: 'count',
};
/**
 * An empty string demands a text without placeholders; leaving the key out would demand those of
 * the English text instead. Only zh_CN is measured by this table, zh_TW by the general one.
 */
const CHINESE_PLACEHOLDERS: Record<string, string> = {
  ...PLACEHOLDERS,
  t_planning_delete_confirm: '',
  t_planning_delete_confirm_with_task_count: 'count',
  t_planning_edit_empty_plan_leave_message: 'val',
  t_map_manage_delete_selected_count_confirm: '',
};

/**
 * These hold exactly one "%s", where the text is split; in other texts a "%s" is a fault.
 */
const SPLIT = ['t_tx_info', 't_tx_info_user'];
const TWO_LINES = [
  't_current_unfinished_recording_exit_can_not_save',
  't_not_joined_please_contact_the_administrator',
];
/** Screens write the next word straight after these; Chinese and Japanese set no blank. */
const JOINED = ['t_clean_report_saved_to', 't_please_input', 't_please_select'];

/** Words that stay in Latin letters in every language. */
const LATIN = /^(WLAN|Wi-?Fi|APN|IMU|HEPA|Push|Front-end|Back-end)$/i;
/**
 * One letter of the script is enough, so Latin names and units may stand among the words. A
 * language without an entry isn't asked for letters of its own.
 */
const OWN_LETTERS: Record<string, RegExp> = {
  zh_CN: /\p{Script=Han}/u,
  zh_TW: /\p{Script=Han}/u,
  ja_JP: /[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}]/u,
  ru_RU: /\p{Script=Cyrillic}/u,
  ko_KR: /\p{Script=Hangul}/u,
};
/**
 * Chinese has no kana, so a single one shows that a Japanese text got into the wrong column.
 */
const KANA = /[\p{Script=Hiragana}\p{Script=Katakana}]/u;
const FOREIGN: Record<string, RegExp> = {
  zh_CN: KANA,
  zh_TW: KANA,
  ja_JP: /[\p{Script=Hangul}\p{Script=Cyrillic}]/u,
  ru_RU: /[\p{Script=Han}\p{Script=Hiragana}\p{Script=Katakana}]/u,
};
/**
 * Common lets digits, punctuation and symbols through, Inherited the combining accents.
 */
const NOT_LATIN = /[^\p{Script=Latin}\p{Script=Common}\p{Script=Inherited}]/u;

/** The characters of an old national encoding: they tell Simplified, Traditional and Japanese apart. */
function nationalSet(encoding: string, first: number, last: number, trails: [number, number][]) {
  // Pairs of bytes without a character don't throw here but decode to a replacement sign. That
  // does no harm in the set, as only Han characters are looked up in it.
  const decoder = new TextDecoder(encoding);
  const set = new Set<string>();
  for (let lead = first; lead <= last; lead++)
    for (const [from, to] of trails)
      for (let trail = from; trail <= to; trail++)
        set.add(decoder.decode(Uint8Array.of(lead, trail)));
  return set;
}
const HIGH: [number, number] = [0xa1, 0xfe];
/**
 * The ranges matter as much as the names: GBK as a whole also holds Traditional characters, while
 * these rows and trail bytes keep to the Simplified set of GB 2312. Big5 has a second, lower range
 * of trail bytes, which leaves a gap between 7e and a1.
 */
const NATIONAL: Record<string, Set<string>> = {
  zh_CN: nationalSet('gbk', 0xb0, 0xf7, [HIGH]),
  ja_JP: nationalSet('euc-jp', 0xb0, 0xf4, [HIGH]),
  zh_TW: nationalSet('big5', 0xa4, 0xf9, [[0x40, 0x7e], HIGH]),
};

const count = (text: string, part: string) => text.split(part).length - 1;

/**
 * Each name once, in alphabetical order and with one blank between: "{second} {count} {count}"
 * gives "count second". The tables above must be written in the same form, since the two are
 * compared as strings.
 */
function placeholdersOf(text = '') {
  const names = [...text.matchAll(/\{(\w+)\}/g)].map((match) => match[1]);
  return [...new Set(names)].sort().join(' ');
}

/** What is wrong with a text. */
function faults(code: string, key: string): string[] {
  // A missing or empty text ends the check at once; the rules below would only add faults that
  // follow from it. A text equal to its key counts as empty.
  const text = catalogues[code]?.[key];
  if (text === undefined) return ['missing'];
  if (text.trim() === '' || text === key) return ['empty'];

  const found: string[] = [];
  const check = (right: boolean, fault: string) => {
    if (!right) found.push(fault);
  };

  const placeholders = code === 'zh_CN' ? CHINESE_PLACEHOLDERS : PLACEHOLDERS;
  // A key outside the table is measured by English, so the English text itself passes there
  // whatever it holds.
  const expected = placeholders[key] ?? placeholdersOf(catalogues.en_US?.[key]);
  check(placeholdersOf(text) === expected, `placeholders must be "${expected}"`);
  // Whole placeholders are taken out first; what then remains of "{val" or "{ val }" is a fault,
  // because it wouldn't be filled.
  check(!/[{}]/.test(text.replace(/\{\w+\}/g, '')), 'stray brace');
  check(count(text, '%s') === (SPLIT.includes(key) ? 1 : 0), 'split point %s');
  check(count(text, '\n') === (TWO_LINES.includes(key) ? 1 : 0), 'line break');

  // The end is compared exactly: for a joined key "Select " passes in en_US and "Select" fails,
  // while in Chinese and Japanese the blank is the fault.
  const trailing = JOINED.includes(key) && !/^(zh|ja)/.test(code) ? ' ' : '';
  check(text === text.trim() + trailing, 'blank at an end');

  if (key.startsWith('tof_error_')) {
    // The key carries the codes: "tof_error_12_13" gives "12/13", and its text must begin with
    // "12/13: ".
    const codes = key.slice('tof_error_'.length).replaceAll('_', '/');
    check(text.startsWith(`${codes}: `), `must begin with "${codes}: "`);
  }

  const own = OWN_LETTERS[code];
  check(!own || own.test(text) || LATIN.test(text), 'not in its language');
  // Three cases: a language with its own list of foreign scripts, one with own letters but no such
  // list (ko_KR), and the rest, which keep to Latin. For the second, /$^/ matches nothing but an
  // empty text, which has been turned away above.
  check(!(FOREIGN[code] ?? (own ? /$^/ : NOT_LATIN)).test(text), 'letters of another language');
  const national = NATIONAL[code];
  // Spreading goes by code points, so rare Han characters beyond 16 bits stay whole. Without a
  // national set every Han character lands in this list, which is why the check asks for the set
  // first.
  const strange = [...text].filter((c) => /\p{Script=Han}/u.test(c) && !national?.has(c));
  check(!national || strange.length === 0, `characters of another language: ${strange.join('')}`);
  return found;
}

test.each(Object.entries(FILES))('%s: every text keeps its form', (_, rows) => {
  const found = Object.keys(rows).flatMap((key) =>
    FULL.flatMap((code) => faults(code, key).map((fault) => `${key} ${code}: ${fault}`)),
  );
  expect(found).toEqual([]);
});

test('no text stands in two files', () => {
  const all = Object.values(FILES).flatMap((rows) => Object.keys(rows));
  // indexOf gives the first place of a key, so what stays is each repetition.
  expect(all.filter((key, i) => all.indexOf(key) !== i)).toEqual([]);
});

test('an iPhone finds the reasons for its questions in each language that can be chosen', () => {
  const names = Object.keys(reasons.en).sort();
  // Both sides become a map from language tag to sorted names, so a language too many, one too few
  // and a missing reason all fail. English sets the names.
  expect(
    Object.fromEntries(Object.entries(reasons).map(([tag, own]) => [tag, Object.keys(own).sort()])),
  ).toEqual(Object.fromEntries(languageTypeList.map(({ code2 }) => [code2, names])));
});

/** Alerts and some titles take a key or any other text: there no type finds a misspelt key. */
test('every key that the code names has a text', () => {
  const folders = ['components', 'stores', 'src'];
  // Only keys that stand whole in single quotes are found; one put together from pieces isn't
  // checked here. The folders are relative to the directory the tests run in.
  const unknown = folders.flatMap((folder) =>
    readdirSync(folder, { recursive: true, encoding: 'utf8' })
      .filter((file) => /(?<!\.test)\.tsx?$/.test(file))
      .flatMap((file) => readFileSync(`${folder}/${file}`, 'utf8').match(/(?<=')t_\w+(?=')/g) ?? [])
      .filter((key) => !(key in catalogues.en_US!)),
  );
  expect(unknown).toEqual([]);
});

describe('across the tables', () => {
  test.each(Object.keys(PARTIAL))('%s differs from English in its own texts only', (code) => {
    const table = catalogues[code] ?? {};
    // A text that is the same as the English one doesn't count as its own, even if the language
    // has set it. A new translation therefore has to be added to the list below.
    const own = Object.keys(table).filter((key) => table[key] !== catalogues.en_US?.[key]);
    const expected = [
      't_reach_tip',
      't_reach_tip_q7_vacuum',
      't_reach_tip_r9arov_scrub_vacuum',
      't_reach_tip_vacuum',
      't_russia_server',
      't_russia_test_server',
      't_use_device_title',
      ...(code === 'da_DK'
        ? ['t_disagree_and_exit', 't_welcome_agreement_desc', 't_welcome_title']
        : []),
    ];
    expect(own.sort()).toEqual(expected.sort());
    expect(own.flatMap((key) => faults(code, key).map((fault) => `${key}: ${fault}`))).toEqual([]);
  });

  test.each(Object.entries(catalogues))(
    '%s: texts that depend on each other agree',
    (code, table) => {
      const text = (key: string) => table[key] ?? `(${key} is missing)`;

      expect(text('t_robot_state_idle_manual')).toBe(text('t_robot_state_idle_auto'));
      expect(text('t_robot_state_working_manual')).toBe(text('t_robot_state_working_auto'));
      expect(text('t_robot_state_paused_returning')).toBe(text('t_robot_state_paused_task'));

      // The two documents' titles become links where a sentence names them.
      const titles = [text('t_user_protocol'), text('t_privacy_policy')] as const;
      for (const title of titles) {
        expect(text('t_welcome_agreement_desc')).toContain(title);
        expect(text('t_i_have_read_the_user_protocol')).toContain(title);
      }
      // If one title were part of the other, the longer one alone would satisfy both checks above,
      // and a search for the shorter could hit the wrong place.
      expect(titles[0]).not.toContain(titles[1]);
      expect(titles[1]).not.toContain(titles[0]);

      // The message names the switch that helps.
      if (code !== 'zh_CN') {
        expect(text('t_task_manage_end_time_day_span_error')).toContain(text('t_daySpan'));
      }
    },
  );
});
