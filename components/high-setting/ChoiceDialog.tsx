/*
 * Offers a few values as rows on a card and hands the pressed one to the caller. A single-flight
 * guard wraps the caller's handler, and the pressed value is remembered so that only its row shows
 * as pending. The card does not close itself: the caller does so through its visibility.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { CardDialog } from '@/components/widgets/CardDialog';
import { ChoiceRow } from '@/components/widgets/ListRow';
import { useSingleFlight } from '@/lib/use-single-flight';
import { useAppTranslation } from '@/locales';

interface Choice<Value> {
  value: Value;
  label: string;
}

interface ChoiceDialogProps<Value> {
  visible: boolean;
  choices: readonly Choice<Value>[];
  /** Marked, when it is one of them. */
  chosen?: unknown;
  /** The choice is busy until this has ended. */
  onChoose: (value: Value) => unknown;
  onClose: () => void;
}

/** One of a few values, on a card over the page. */
export function ChoiceDialog<Value extends string | number>({
  visible,
  choices,
  chosen,
  onChoose,
  onClose,
}: ChoiceDialogProps<Value>) {
  const { t } = useAppTranslation();
  // Not cleared after a run, so it means something only together with busy.
  const [pressed, setPressed] = useState<Value>();
  // Awaiting the handler is what keeps busy true. A handler that returns no promise frees the rows
  // almost at once.
  const [choose, busy] = useSingleFlight(async (value: Value) => {
    setPressed(value);
    await onChoose(value);
  });
  return (
    <CardDialog visible={visible} title={t('t_please_select')} onClose={onClose}>
      <View style={styles.choices}>
        {choices.map(({ value, label }) => (
          <ChoiceRow
            key={value}
            label={label}
            chosen={value === chosen}
            pending={busy && value === pressed}
            onChoose={() => choose(value)}
            style={styles.choice}
          />
        ))}
      </View>
    </CardDialog>
  );
}

const styles = StyleSheet.create({
  choices: { alignSelf: 'stretch' },
  choice: { minHeight: 48, paddingVertical: 8 },
});
