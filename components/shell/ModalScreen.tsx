import { Link } from 'expo-router';
import { StyleSheet, View } from 'react-native';
import { colors } from '@/components/theme/colors';
import { ThemedText } from '@/components/theme/ThemedText';

export const ModalScreen = () => (
  <View style={styles.page}>
    <ThemedText type="title">This is a modal</ThemedText>
    <Link href="/" dismissTo style={styles.link}>
      <ThemedText type="link">Go to home screen</ThemedText>
    </Link>
  </View>
);

const styles = StyleSheet.create({
  page: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    padding: 20,
    backgroundColor: colors.background,
  },
  link: { marginTop: 15, paddingVertical: 15 },
});
