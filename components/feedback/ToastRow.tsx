/*
 * Draws a toast as a row of glyph, texts and an optional close button. The type gives the tone,
 * which sets the glyph and the card's colours, unless the realtime look lays its own fixed colours
 * over them. Each text goes through ToastText, which sorts out what kind of content it was given
 * and is exported for other cards, too. The row holds no toast state: closing is left to the
 * caller's onClose.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { isValidElement } from 'react';
import { type StyleProp, StyleSheet, type TextStyle, View } from 'react-native';
import { colors } from '@/components/theme/colors';
import { ThemedText } from '@/components/theme/ThemedText';
import { Pressable } from '@/components/widgets/Pressable';
import { useAppTranslation } from '@/locales';
import { useSpokenLabels } from '@/locales/spoken-labels';
import { getToastTone, type ToastType } from '@/stores/feedback/toast-tone';
import type { ToastContent } from '@/stores/feedback/toasts';
import { layerStyles } from './layer-styles';

interface ToastRowProps {
  type: ToastType;
  /** The dark look of a robot's own notices; else the colours of the type. */
  realtime: boolean;
  /**
   * The value is also the name of a style below, so a new shape needs an entry of the same name
   * there. Without a badge the glyph stands bare.
   */
  badge?: 'square' | 'circle';
  title: ToastContent;
  description?: ToastContent;
  /**
   * This and descriptionLines limit one text each; left out, that text may wrap freely.
   */
  titleLines?: number;
  descriptionLines?: number;
  /** Shows a close button. */
  onClose?: () => void;
}

/** A toast with its glyph, its texts and a way to close it. */
export function ToastRow(props: ToastRowProps) {
  const { t } = useAppTranslation();
  const spoken = useSpokenLabels();
  const { realtime, badge } = props;
  const tone = getToastTone(props.type);
  // False outside the realtime look, so that the small label above the title is left out there.
  const notice = realtime && t('t_realtime_notice');
  // The realtime look sets only colours: the glyph's name still comes from the type's tone.
  // Otherwise the glyph takes the type's colour, while the texts and the cross have the same
  // colours for every type.
  const colours = realtime
    ? { icon: '#DBEAFE', title: '#F8FAFC', description: '#CBD5E1', close: '#CBD5E1' }
    : { icon: tone.iconColor, title: colors.ink, description: '#4B5563', close: colors.grey };

  // The order in the card's style matters: the realtime entry comes after the tone's and replaces
  // both its background and its border. The other way round, the light texts would stand on the
  // colours of the type.
  return (
    <View
      accessibilityLiveRegion="polite"
      style={[
        styles.card,
        layerStyles.shadow,
        { backgroundColor: tone.backgroundColor, borderColor: tone.borderColor },
        realtime && styles.realtime,
      ]}
    >
      <View style={badge && [styles.badge, styles[badge]]}>
        <Ionicons name={tone.iconName} size={18} color={colours.icon} />
      </View>
      <View style={styles.texts}>
        {notice && <ToastText content={notice} style={styles.notice} />}
        <ToastText
          content={props.title}
          numberOfLines={props.titleLines}
          style={[styles.title, { color: colours.title }]}
        />
        <ToastText
          content={props.description}
          numberOfLines={props.descriptionLines}
          style={[styles.description, { color: colours.description }]}
        />
      </View>
      {props.onClose && (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={spoken('close')}
          hitSlop={8}
          onPress={props.onClose}
          style={({ pressed }) => [
            styles.close,
            realtime && styles.realtimeClose,
            pressed && styles.pressed,
          ]}
        >
          <Ionicons name="close" size={14} color={colours.close} />
        </Pressable>
      )}
    </View>
  );
}

interface ToastTextProps {
  content?: ToastContent;
  numberOfLines?: number;
  /**
   * Reaches the text only when content is a text or a number; an element has to bring its own
   * style.
   */
  style: StyleProp<TextStyle>;
}

/**
 * Texts and numbers as text, an element as it is, nothing for nothing. It lies over a page that is in use: a
 * long one may not fill the window.
 */
export function ToastText({ content, ...text }: ToastTextProps) {
  // A record in the place of a text, as a backend may send it, would close the app.
  const words = typeof content === 'object' ? '' : String(content ?? '');
  // Words is already empty for any object, and of those only an element is handed back. Null,
  // undefined, '' and a plain record end as false, which React draws as nothing. The number 0
  // becomes '0' and is shown, which a plain truth test on content would have dropped.
  if (isValidElement(content)) return content;
  return (
    words !== '' && (
      <ThemedText isFramed {...text}>
        {words}
      </ThemedText>
    )
  );
}

/**
 * The radius of the circle and of the close button is half their side, 15 of 30 and 14 of 28,
 * which makes them round; change both numbers together.
 */
const styles = StyleSheet.create({
  card: {
    width: '100%',
    minHeight: 56,
    paddingHorizontal: 14,
    paddingVertical: 12,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    borderWidth: 1,
    borderRadius: 16,
  },
  realtime: { backgroundColor: '#0F172A', borderColor: '#1D4ED8' },
  badge: {
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(59, 130, 246, 0.24)',
  },
  square: { width: 36, height: 36, borderRadius: 10 },
  circle: { width: 30, height: 30, borderRadius: 15 },
  texts: { flex: 1, gap: 2 },
  notice: {
    alignSelf: 'flex-start',
    marginBottom: 2,
    paddingHorizontal: 8,
    paddingVertical: 1,
    overflow: 'hidden',
    borderRadius: 9,
    backgroundColor: 'rgba(59, 130, 246, 0.24)',
    fontSize: 11,
    lineHeight: 16,
    fontWeight: '600',
    color: '#BFDBFE',
  },
  title: { fontSize: 14, lineHeight: 20, fontWeight: '700' },
  description: { fontSize: 13, lineHeight: 18 },
  close: {
    width: 28,
    height: 28,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 14,
  },
  realtimeClose: { backgroundColor: 'rgba(148, 163, 184, 0.16)' },
  pressed: { opacity: 0.7 },
});
