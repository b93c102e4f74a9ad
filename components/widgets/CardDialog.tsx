import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { FormButton } from '@/components/form/FormButton';
import { ReturnKeys } from '@/components/form/ReturnKeys';
import { colors } from '@/components/theme/colors';
import { useLargeLetters } from '@/components/theme/letters';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { LongContent } from './LongContent';
import { SheetWindow, type SheetWindowProps } from './SheetWindow';

interface CardButton {
  title: string;
  /** The button is busy until this has ended. */
  onPress: () => unknown;
  disabled?: boolean;
  /** Stands back behind the button that goes on. */
  quiet?: boolean;
}

interface CardDialogProps
  extends Pick<SheetWindowProps, 'visible' | 'onClose' | 'overlayPressToClose'> {
  title?: string;
  /** Side by side, or one above the other where long words need it. */
  buttons?: readonly CardButton[];
  /** Scrolls when it is too tall for the window. */
  children?: ReactNode;
}

/** A card in the middle of the window. Its state, and whether it is open, is its owner's. */
export function CardDialog({ title, buttons = [], children, ...window }: CardDialogProps) {
  const isLarge = useLargeLetters();
  return (
    <SheetWindow
      {...window}
      animationType="fade"
      rootStyle={styles.window}
      overlayStyle={styles.mask}
    >
      <View
        accessibilityViewIsModal
        style={[styles.card, isLarge && styles.wide, buttons.length === 0 && styles.closable]}
      >
        <ReturnKeys>
          {title !== undefined && (
            <ThemedText isFramed accessibilityRole="header" style={styles.title}>
              {title}
            </ThemedText>
          )}
          <LongContent
            keyboardShouldPersistTaps="handled"
            alwaysBounceVertical={false}
            style={styles.body}
            contentContainerStyle={styles.content}
          >
            {children}
          </LongContent>
          {buttons.length > 0 && (
            <View style={styles.buttons}>
              {buttons.map(({ onPress, ...button }) => (
                <View key={button.title} style={styles.button}>
                  <FormButton {...button} always={button.quiet} onPress={async () => onPress()} />
                </View>
              ))}
            </View>
          )}
        </ReturnKeys>
      </View>
    </SheetWindow>
  );
}

const styles = StyleSheet.create({
  window: { alignItems: 'center', justifyContent: 'center', paddingBottom: 12 },
  mask: { backgroundColor: 'rgba(0, 0, 0, 0.5)' },
  card: {
    width: 295,
    maxWidth: '100%',
    flexShrink: 1,
    padding: 20,
    gap: 16,
    borderRadius: 20,
    backgroundColor: colors.white,
  },
  wide: { alignSelf: 'stretch', width: 'auto', marginHorizontal: 12 },
  // However tall it is, a press above or below it closes it.
  closable: { marginVertical: 32 },
  title: { ...designTokens.SHEET_TITLE_STYLE, marginBottom: 0 },
  body: { flexGrow: 0 },
  content: { gap: 12 },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 12 },
  button: { flexGrow: 1, minWidth: 110 },
});
