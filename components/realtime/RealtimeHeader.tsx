/*
 * A navigation bar with the robot's name as title, the map's as subtitle, and up to two icon
 * buttons at the right. Whether a button appears depends solely on its handler being given, so a
 * caller hides one by leaving the handler out.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import type { ComponentProps } from 'react';
import { StyleSheet, View } from 'react-native';
import { NavBar } from '@/components/page/NavBar';
import { fading } from '@/components/theme/press';
import { designTokens } from '@/components/theme/tokens';
import { Pressable } from '@/components/widgets/Pressable';
import { wordsOf } from '@/lib/values';
import { useAppTranslation } from '@/locales';

interface RealtimeHeaderProps {
  /**
   * May be blank: a dash then takes its place, as with the map's name.
   */
  robotName: string;
  mapName: string;
  /** Without it there is no bell. */
  onPressAlarm?: () => void;
  /** Without it there is no menu. */
  onPressMore?: () => void;
}

export function RealtimeHeader({
  robotName,
  mapName,
  onPressAlarm,
  onPressMore,
}: RealtimeHeaderProps) {
  const { t } = useAppTranslation();
  return (
    <NavBar
      title={wordsOf(robotName) || '-'}
      subTitle={wordsOf(mapName) || '-'}
      headerRight={
        <View style={styles.buttons}>
          {onPressAlarm && (
            <HeaderButton
              icon="notifications-outline"
              size={20}
              label={t('t_error_alarm')}
              onPress={onPressAlarm}
            />
          )}
          {onPressMore && (
            <HeaderButton
              icon="ellipsis-vertical"
              size={18}
              label={t('t_more_function')}
              onPress={onPressMore}
            />
          )}
        </View>
      }
    />
  );
}

interface HeaderButtonProps {
  icon: ComponentProps<typeof Ionicons>['name'];
  size: number;
  /**
   * The button shows only an icon, so this is the name a screen reader speaks.
   */
  label: string;
  onPress: () => void;
}

/**
 * The slop makes a 28 px button 44 px high and 32 px wide to the touch. With 2 px at each side and
 * a gap of 4, the areas of neighbours meet without overlapping.
 */
const HeaderButton = ({ icon, size, label, onPress }: HeaderButtonProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={label}
    hitSlop={{ top: 8, bottom: 8, left: 2, right: 2 }}
    onPress={onPress}
    style={fading(styles.button)}
  >
    <Ionicons name={icon} size={size} color={designTokens.TEXT_COLOR_PRIMARY} />
  </Pressable>
);

const styles = StyleSheet.create({
  buttons: { flexDirection: 'row', gap: 4 },
  button: { width: 28, height: 28, alignItems: 'center', justifyContent: 'center' },
});
