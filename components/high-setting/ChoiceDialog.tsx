import { StyleSheet, View } from 'react-native';
import { CardDialog } from '@/components/widgets/CardDialog';
import { ChoiceRow } from '@/components/widgets/ListRow';
import { useAppTranslation } from '@/locales';

interface Choice<Value> {
  value: Value;
  label: string;
}

interface ChoiceDialogProps<Value> {
  visible: boolean;
  choices: readonly Choice<Value>[];
  chosen: unknown;
  onChoose: (value: Value) => void;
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
  return (
    <CardDialog visible={visible} title={t('t_please_select')} onClose={onClose}>
      <View style={styles.choices}>
        {choices.map(({ value, label }) => (
          <ChoiceRow
            key={value}
            label={label}
            chosen={value === chosen}
            onChoose={() => onChoose(value)}
            style={styles.choice}
          />
        ))}
      </View>
    </CardDialog>
  );
}

const styles = StyleSheet.create({
  choices: { alignSelf: 'stretch' },
  choice: { minHeight: 48, backgroundColor: '#FFFFFF' },
});
