import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { designTokens } from '@/components/theme/tokens';

/** Stands below what scrolls, and holds the page's main button. */
export const PageFoot = ({ children }: { children: ReactNode }) => (
  <View style={styles.foot}>{children}</View>
);

const styles = StyleSheet.create({
  foot: {
    ...designTokens.COLUMN_VIEW_STYLE,
    paddingHorizontal: 16,
    paddingTop: 8,
    paddingBottom: 12,
    gap: 8,
  },
});
