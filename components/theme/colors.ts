import { theme } from './theme';

/** The app is always light; these are the colours of its plain texts, pages and tabs. */
export const colors = {
  text: '#11181C',
  background: theme.background,
  tint: theme.primary,
  tabIconDefault: theme.textSecondary,
  /** Rows and cards on the white page. */
  card: '#F5F7FA',
  pressedCard: '#E9EDF3',
};
