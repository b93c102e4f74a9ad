/*
 * Shows the field for a texted code with a button that has one sent and then counts down until it
 * may be used again. A successful send stores its time, which starts an effect that works out the
 * seconds left once a second. These decide both the button's words and whether a press does
 * anything. With large letters the button moves from inside the field to below it.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useFramedScale, useLargeLetters } from '@/components/theme/letters';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { BusyContent } from '@/components/widgets/BusyContent';
import { Pressable } from '@/components/widgets/Pressable';
import { useSingleFlight } from '@/lib/use-single-flight';
import { useAppTranslation } from '@/locales';
import { fieldStyles } from './field-styles';
import { MyInput } from './MyInput';

const RESEND_AFTER_S = 60;

interface CodeInputProps {
  value: string;
  onChangeText: (text: string) => void;
  /** Has a code sent. True when that worked; else it has told the user why not. */
  getCode: () => Promise<boolean>;
}

export function CodeInput({ getCode, ...field }: CodeInputProps) {
  const { t } = useAppTranslation();
  const isLarge = useLargeLetters();
  // Limits the button only while it shares the line with the input; below the field it may be
  // wider.
  const maxWidth = 140 * useFramedScale();
  /** When the last code was sent, by the clock that nobody can set. */
  const [sentAt, setSentAt] = useState<number | null>(null);
  const [secondsLeft, setSecondsLeft] = useState(0);

  useEffect(() => {
    if (sentAt === null) return;
    // Not by counting seconds: timers stand still while the user reads the message in another app.
    const timer = setInterval(() => {
      // After 12.4 seconds 48 are left. Back from another app after 75 seconds the result is -15,
      // which stops the timer and is shown as 0.
      const left = RESEND_AFTER_S - Math.round((performance.now() - sentAt) / 1000);
      if (left <= 0) clearInterval(timer);
      setSecondsLeft(Math.max(left, 0));
    }, 1000);
    // Runs when the field goes and before a later send starts its own timer, so two never count at
    // once.
    return () => clearInterval(timer);
  }, [sentAt]);

  const [send, sending] = useSingleFlight(async () => {
    // While seconds are left, getCode isn't even called. When it gives false, nothing is stored,
    // so the next press can try again at once.
    if (secondsLeft > 0 || !(await getCode())) return;
    // Set here because the timer first fires a second later; until then the button would offer a
    // resend and accept a press.
    setSecondsLeft(RESEND_AFTER_S);
    setSentAt(performance.now());
  });

  // Before the first success it offers to send, then it shows the seconds, and at 0 it offers to
  // send again.
  const sendText = () => {
    if (sentAt === null) return t('t_send_verification_code');
    return secondsLeft > 0 ? `${t('t_text_code_retry')}(${secondsLeft})` : t('t_retry_get');
  };

  const sender = (
    <Pressable
      accessibilityRole="button"
      aria-busy={sending}
      onPress={send}
      style={fading(fieldStyles.action, isLarge ? styles.below : [styles.beside, { maxWidth }])}
    >
      <BusyContent busy={sending}>
        <ThemedText isFramed style={[styles.sendText, fieldStyles.link]}>
          {sendText()}
        </ThemedText>
      </BusyContent>
    </Pressable>
  );
  return (
    <View>
      <MyInput
        {...field}
        label={t('t_verification_code')}
        placeholder={t('t_please_input_verification_code')}
        keyboardType="number-pad"
        autoComplete="one-time-code"
        maxLength={6}
        inlineLabel
        rightChild={!isLarge && sender}
      />
      {isLarge && sender}
    </View>
  );
}

const styles = StyleSheet.create({
  beside: { paddingLeft: 12 },
  below: { alignSelf: 'flex-end' },
  sendText: { fontSize: 15, lineHeight: 20, textAlign: 'right' },
});
