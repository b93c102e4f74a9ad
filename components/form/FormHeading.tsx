/*
 * Draws a form's title as a header for screen readers, with an optional reminder below it.
 */
import { StyleSheet, View } from 'react-native';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';

interface FormHeadingProps {
  title: string;
  /**
   * An empty text counts as none, so no blank line or extra gap is left under the title.
   */
  reminder?: string;
  /**
   * Centres the title only; the reminder keeps its own alignment.
   */
  centered?: boolean;
}

export const FormHeading = ({ title, reminder, centered }: FormHeadingProps) => (
  <View style={styles.heading}>
    <ThemedText
      accessibilityRole="header"
      isFramed
      style={[styles.title, centered && styles.centered]}
    >
      {title}
    </ThemedText>
    {!!reminder && <ThemedText style={styles.reminder}>{reminder}</ThemedText>}
  </View>
);

const styles = StyleSheet.create({
  heading: { marginTop: 20, marginBottom: 8, gap: 8 },
  title: { fontSize: 24, lineHeight: 32, fontWeight: 'bold' },
  centered: { textAlign: 'center' },
  reminder: designTokens.BODY_SECONDARY_TEXT_STYLE,
});
