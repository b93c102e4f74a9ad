/** The colours of widgets by their role. Screens draw with the tokens of tokens.ts. */
export const theme = {
  primary: '#3a77f4',
  secondary: '#6b7280',
  accent: '#3b82f6',
  success: '#10b981',
  warning: '#f59e0b',
  error: '#ef4444',
  background: '#ffffff',
  surface: '#f9fafb',
  /** On a filled widget. */
  text: '#FFFFFF',
  textSecondary: '#6b7280',
  placeholderColor: '#9ca3af',
  border: '#e5e7eb',

  gray1: '#FCFCFD',
  gray2: '#F9FAFB',
  gray3: '#F3F4F6',
  gray4: '#E5E7EB',
  gray5: '#D1D5DB',
  gray6: '#C4C9D0',
  gray7: '#9CA3AF',
  gray8: '#6B7280',
  gray9: '#4B5563',
  gray10: '#374151',
  gray11: '#6B7280',
  gray12: '#9CA3AF',
};
