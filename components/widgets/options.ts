import { type AppTranslation, composedKey } from '@/locales';

/** Names of the fields of a caller's record. */
interface OptionsKey {
  label: string;
  value: string;
}

export interface OptionsProps<Item extends object> {
  /** One with a field `danger` is drawn red. */
  optionsList?: readonly Item[];
  /** "label" and "value" when absent. */
  optionsKey?: OptionsKey;
  /** The labels are translation keys. */
  showT?: boolean;
}

/** The record's label field, or "" when it has none. */
export function optionLabel<Item extends object>(
  item: Item,
  { optionsKey, showT }: OptionsProps<Item>,
  t: AppTranslation['t'],
): string {
  const label = String(Reflect.get(item, optionsKey?.label ?? 'label') ?? '');
  return showT && label ? t(composedKey(label)) : label;
}
