import { Image, ImageBackground, StyleSheet, View } from 'react-native';
import { ThemedText } from '@/components/theme/ThemedText';
import { useAppTranslation } from '@/locales';

export function WelcomeScreen() {
  const { t } = useAppTranslation();
  return (
    <ImageBackground
      source={require('@/assets/images/img_splash_bg.png')}
      resizeMode="cover"
      style={styles.page}
      imageStyle={styles.picture}
    >
      <View style={styles.column}>
        <View style={styles.brand}>
          <Image
            source={require('@/assets/images/android-icon-foreground.png')}
            accessible={false}
            style={styles.icon}
          />
          <ThemedText accessibilityRole="header" style={styles.name}>
            DuroRod
          </ThemedText>
        </View>
        <ThemedText style={styles.slogan}>{t('t_let_machine_service_the_world_better')}</ThemedText>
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
    paddingTop: 148,
    paddingBottom: 72,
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
