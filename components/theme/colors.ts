import { theme } from './theme';

/** The app is always light. First its plain texts, pages and tabs, then what many pieces draw with. */
export const colors = {
  text: '#11181C',
  background: theme.background,
  tint: theme.primary,
  tabIconDefault: theme.textSecondary,
  /** Behind the white cards of lists and settings. */
  ground: '#F2F2F2',
  /** Between the rows of such a card. */
  line: '#EEF0F4',
  /** Rows and cards on a white page. */
  card: '#F5F7FA',
  pressedCard: '#E9EDF3',

  white: '#FFFFFF',
  /** Borders, and lines between rows. */
  border: '#E5E7EB',
  /** Titles and other texts that count. */
  ink: '#111827',
  /** Texts and symbols beside them. */
  grey: '#6B7280',
  /** What is chosen, and links. */
  blue: '#3978F6',
  deepBlue: '#2563EB',
};
