import { StyleSheet } from 'react-native';
import { colors } from '@/components/theme/colors';
import { designTokens } from '@/components/theme/tokens';

export const HINT_COLOR = designTokens.TEXT_COLOR_MUTED;

/** The look that every field of the account forms shares. */
export const fieldStyles = StyleSheet.create({
  label: { fontSize: 16, lineHeight: 22, fontWeight: 'bold' },
  required: { lineHeight: 22, color: designTokens.TEXT_COLOR_DANGER },
  labelColumn: { width: 96, paddingRight: 8 },
  row: {
    minHeight: 48,
    flexDirection: 'row',
    alignItems: 'center',
    borderBottomWidth: 1,
    borderColor: colors.border,
  },
  /** Around the fields of all other forms. */
  box: {
    minHeight: 48,
    paddingHorizontal: 12,
    borderWidth: 1,
    borderRadius: 8,
    borderColor: colors.border,
    backgroundColor: colors.white,
  },
  focusedRow: { borderColor: colors.tint },
  wrongRow: { borderColor: designTokens.TEXT_COLOR_DANGER },
  text: { fontSize: 16, color: colors.text },
  /** The row shows the focus instead. */
  noOutline: { outlineStyle: 'solid', outlineWidth: 0 },
  hint: { lineHeight: 20, color: HINT_COLOR },
  /** The touch area of the buttons at a field's end. */
  action: { minWidth: 44, minHeight: 44, alignItems: 'flex-end', justifyContent: 'center' },
  link: { color: colors.tint },
});
