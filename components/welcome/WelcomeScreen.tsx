import { Image, ImageBackground, StyleSheet, useWindowDimensions, View } from 'react-native';
import { ThemedText } from '@/components/theme/ThemedText';
import { useAppTranslation } from '@/locales';

export function WelcomeScreen() {
  const { t } = useAppTranslation();
  // In a short window, too, the words stand above and below the robot in the picture.
  const { height } = useWindowDimensions();
  const paddingTop = Math.min(148, height * 0.18);
  // A split screen shows no ground below it: there they stand on its white body.
  const paddingBottom = height < 500 ? 72 : Math.min(72, height * 0.086);
  return (
    <ImageBackground
      source={require('@/assets/images/img_splash_bg.png')}
      resizeMode="cover"
      style={styles.page}
      imageStyle={styles.picture}
    >
      <View style={[styles.column, { paddingTop, paddingBottom }]}>
        <View style={styles.brand}>
          <Image
            source={require('@/assets/images/android-icon-foreground.png')}
            accessible={false}
            style={styles.icon}
          />
          <ThemedText accessibilityRole="header" isFramed style={styles.name}>
            DuroRod
          </ThemedText>
        </View>
        <ThemedText isFramed style={styles.slogan}>
          {t('t_let_machine_service_the_world_better')}
        </ThemedText>
      </View>
    </ImageBackground>
  );
}

const styles = StyleSheet.create({
  page: { flex: 1, backgroundColor: '#EFF3FB' },
  // Else the picture keeps its own size.
  picture: { width: '100%', height: '100%' },
  column: {
    flex: 1,
    justifyContent: 'space-between',
    paddingHorizontal: 24,
    pointerEvents: 'box-none',
  },
  brand: { alignItems: 'center' },
  icon: { width: 96, height: 96, borderRadius: 16, marginBottom: 18 },
  name: {
    fontSize: 30,
    lineHeight: 36,
    fontWeight: '400',
    letterSpacing: 0.3,
    color: '#1E2430',
  },
  slogan: { fontSize: 16, lineHeight: 22, textAlign: 'center', color: 'rgba(30, 36, 48, 0.45)' },
});
