/*
 * Shows a title and one link; through `dismissTo` the link goes back to a "/" that already lies in
 * the stack, closing what is above it, instead of pushing a second one.
 */
import { Link } from 'expo-router';
import { StyleSheet } from 'react-native';
import { ThemedText } from '@/components/theme/ThemedText';
import { ThemedView } from '@/components/theme/ThemedView';

export const ModalScreen = () => (
  <ThemedView style={styles.page}>
    <ThemedText type="title">This is a modal</ThemedText>
    <Link href="/" dismissTo style={styles.link}>
      <ThemedText type="link">Go to home screen</ThemedText>
    </Link>
  </ThemedView>
);

const styles = StyleSheet.create({
  page: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    padding: 20,
  },
  link: { marginTop: 15, paddingVertical: 15 },
});
