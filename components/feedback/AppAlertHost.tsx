/*
 * Draws the alert that the store holds as a dialog over the window. Texts are first cleaned of
 * blanks, then given defaults, then translated, and the same results are both drawn and announced.
 * A button hands its action to the store, while the back key hides the alert without running one.
 * The buttons measure their labels after layout and grow to a common least width.
 */
import { useEffect, useState } from 'react';
import { type LayoutChangeEvent, StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { colors } from '@/components/theme/colors';
import { useLargeLetters } from '@/components/theme/letters';
import { ThemedText } from '@/components/theme/ThemedText';
import { WholeWords } from '@/components/theme/WholeWords';
import { LongContent } from '@/components/widgets/LongContent';
import { Pressable } from '@/components/widgets/Pressable';
import { wordsOf } from '@/lib/values';
import { resolveI18nText, useAppTranslation } from '@/locales';
import { announce } from '@/platform/announce';
import { pushBackHandler } from '@/platform/back';
import { dismissKeyboard } from '@/platform/keyboard';
import {
  type AlertAction,
  type AlertMessageLine,
  type AlertRequest,
  hideAppAlert,
  pressAlertAction,
  useAppAlertStore,
} from '@/stores/feedback/alert';
import { layerStyles } from './layer-styles';

/**
 * The number in the key remounts the dialog for the next alert, so its effects start anew: the
 * keyboard closes again and the back handler is registered again.
 */
export function AppAlertHost() {
  const visible = useAppAlertStore((state) => state.visible);
  const alert = useAppAlertStore((state) => state.currentAlert);
  const number = useAppAlertStore((state) => state.number);
  // The next question has buttons of its own, also where they read the same.
  return visible && alert && <AlertDialog key={number} alert={alert} />;
}

/**
 * Used by the button style and by the measuring of labels; the two must agree, or a label would
 * get too little room.
 */
const BUTTON_PADDING = 8;

const defaultActions: AlertAction[] = [{ key: 'confirm', label: 't_text_common_confirm' }];

function AlertDialog({ alert }: { alert: AlertRequest }) {
  const { t } = useAppTranslation();
  const insets = useSafeAreaInsets();
  const isLarge = useLargeLetters();

  // An empty list counts as none, as the dialog would otherwise have no button to leave it by.
  const actions = alert.actions?.length ? alert.actions : defaultActions;
  // Stays in step with the actions: AlertButtons finds a label by the index of its action.
  const labels = actions.map(({ label }) => resolveI18nText(label, t));
  // A blank title, or one that is no text, such as a record, falls back to t_tip; a number 7 shows
  // as "7". The fallback is chosen before translating, so that it is translated too.
  const title = resolveI18nText(wordsOf(alert.title).trim() || 't_tip', t);
  const lines = linesOf(alert).map((line) => ({ ...line, text: resolveI18nText(line.text, t) }));

  useEffect(() => {
    // It would cover the buttons.
    dismissKeyboard();
    // Returning true uses up the press, so a sheet opened earlier stays open until the next one.
    // The effect returns what pushBackHandler gives back, which takes the handler away when the
    // dialog goes.
    return pushBackHandler('alert', () => {
      hideAppAlert();
      return true;
    });
  }, []);
  // Has no dependency list, so it runs after each render and passes on texts that changed while
  // the dialog was open. With a messageNode there are no lines, and the title goes out alone.
  useEffect(() => announce(alert, title, ...lines.map(({ text }) => text)));

  return (
    <View
      accessibilityViewIsModal
      style={[
        layerStyles.window,
        styles.backdrop,
        { paddingTop: insets.top + 16, paddingBottom: insets.bottom + 16 },
      ]}
    >
      <View
        accessibilityRole="alert"
        accessibilityLiveRegion="assertive"
        style={[
          styles.card,
          layerStyles.shadow,
          alert.tone === 'feature' && styles.feature,
          isLarge && styles.wide,
        ]}
      >
        {/* With the title: a long one would leave the text no room. */}
        <LongContent style={styles.body} contentContainerStyle={styles.lines}>
          <ThemedText isFramed style={styles.title}>
            {title}
          </ThemedText>
          {alert.messageNode ||
            lines.map(({ text, tone }, index) => (
              <WholeWords
                // biome-ignore lint/suspicious/noArrayIndexKey: the lines of one alert never move
                key={index}
                beside={90}
                style={[
                  styles.line,
                  isLarge && styles.dense,
                  tone === 'secondary' && styles.secondary,
                ]}
              >
                {text}
              </WholeWords>
            ))}
        </LongContent>
        <AlertButtons key={labels.join('\n')} alert={alert} actions={actions} labels={labels} />
      </View>
    </View>
  );
}

/**
 * Picks the text by rank: a node, then the lines that aren't blank, then the message, then a
 * default. With lines "one", "" and "two" and a message "no", the result is "one" and "two", and
 * the message is dropped.
 */
function linesOf({ messageNode, messageLines = [], message }: AlertRequest): AlertMessageLine[] {
  // The node is drawn in place of lines, so not even the default message may appear.
  if (messageNode) return [];
  const lines = messageLines.filter(({ text }) => wordsOf(text).trim());
  return lines.length
    ? lines
    : [{ text: wordsOf(message).trim() || 't_app_alert_default_message' }];
}

/**
 * Labels and actions have the same length and order.
 */
interface AlertButtonsProps {
  alert: AlertRequest;
  actions: AlertAction[];
  /** Translated. */
  labels: string[];
}

/** All as wide as the widest: side by side, or one below the other where a label needs the room. */
function AlertButtons({ alert, actions, labels }: AlertButtonsProps) {
  // The width can grow but never shrink, so the parent keys this component by its labels: other
  // labels remount it and start from 140 again.
  const [minWidth, setMinWidth] = useState(140);
  // The layout is that of the label, without the padding of its button, so both sides are added.
  // Labels of 50 and 170 give 66 and 186: the first leaves 140 standing, the second lifts both
  // buttons to 186. The buttons centre their labels instead of stretching them, so a wider button
  // doesn't widen the label and the measuring settles.
  const makeRoom = ({ nativeEvent }: LayoutChangeEvent) =>
    setMinWidth((held) => Math.max(held, nativeEvent.layout.width + 2 * BUTTON_PADDING));
  return (
    <View style={styles.buttons}>
      {actions.map((action, index) => {
        // Covers a missing variant as well as one that the table doesn't know.
        const colours = buttonColours[action.variant ?? 'primary'] ?? buttonColours.primary;
        return (
          <Pressable
            key={action.key}
            accessibilityRole="button"
            always={action.key === 'cancel'}
            onceSeen={action.onceSeen}
            onPress={() => pressAlertAction(alert, action)}
            style={({ pressed }) => [
              styles.button,
              { minWidth, backgroundColor: colours.fill },
              pressed && styles.pressed,
            ]}
          >
            <ThemedText
              isFramed
              onLayout={makeRoom}
              style={[styles.label, { color: colours.label }]}
            >
              {labels[index]}
            </ThemedText>
          </Pressable>
        );
      })}
    </View>
  );
}

/**
 * Keyed by the variant of an action. The primary entry has to stay, as it is the fallback.
 */
const buttonColours = {
  primary: { fill: '#0F172A', label: colors.white },
  neutral: { fill: '#F1F5F9', label: '#0F172A' },
  danger: { fill: '#DC2626', label: colors.white },
};

/**
 * On a window 390 wide the backdrop leaves 358, and 88% of that is 315. Less 20 of padding and 2
 * of border, 293 remain, just enough for two buttons of 140 and the gap of 12. In a low window the
 * body gives way, as it may shrink, and the row of buttons keeps its height.
 */
const styles = StyleSheet.create({
  backdrop: {
    zIndex: 10000,
    paddingHorizontal: 16,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(2, 6, 23, 0.55)',
  },
  card: {
    width: '88%',
    maxWidth: 420,
    maxHeight: '100%',
    paddingTop: 22,
    // Leaves two buttons of the least width room beside each other on a common phone.
    paddingHorizontal: 10,
    paddingBottom: 12,
    gap: 14,
    borderWidth: 1,
    borderRadius: 20,
    borderColor: 'rgba(148, 163, 184, 0.28)',
    backgroundColor: colors.white,
  },
  wide: { width: '100%' },
  feature: { borderColor: 'rgba(37, 99, 235, 0.28)' },
  title: {
    marginBottom: 6,
    fontSize: 18,
    lineHeight: 26,
    fontWeight: '800',
    color: colors.ink,
    textAlign: 'center',
  },
  body: { flexGrow: 0, flexShrink: 1 },
  lines: { paddingHorizontal: 10, gap: 8 },
  line: { fontSize: 14, lineHeight: 24, color: '#64748B', textAlign: 'center' },
  dense: { lineHeight: 20 },
  secondary: { color: '#94A3B8' },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 12 },
  // A label too long for half the card gets a row of its own instead of broken words.
  button: {
    flexGrow: 1,
    flexShrink: 1,
    minHeight: 56,
    paddingHorizontal: BUTTON_PADDING,
    paddingVertical: 6,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 999,
  },
  pressed: { opacity: 0.85 },
  label: { fontSize: 16, lineHeight: 20, fontWeight: '700', textAlign: 'center' },
});
