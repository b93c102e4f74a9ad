/** The app is always light; these are the colours of its plain texts, pages and tabs. */
export const colors = {
  text: '#11181C',
  background: '#FFFFFF',
  tint: '#3A77F4',
  tabIconDefault: '#6B7280',
};
