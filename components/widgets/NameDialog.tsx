import { MyInput } from '@/components/form/MyInput';
import { useAppTranslation } from '@/locales';
import { CardDialog } from './CardDialog';

interface NameDialogProps {
  visible: boolean;
  title: string;
  placeholder: string;
  /** The text in the field, which the owner keeps. */
  value: string;
  onChangeText: (text: string) => void;
  onCancel: () => void;
  /** The button is busy until this has ended; the owner then closes the dialog. */
  onConfirm: () => unknown;
}

/** Asks for a new name. */
export function NameDialog({ visible, title, onCancel, onConfirm, ...field }: NameDialogProps) {
  const { t } = useAppTranslation();
  return (
    <CardDialog
      visible={visible}
      onClose={onCancel}
      title={title}
      buttons={[
        { title: t('t_text_common_cancel'), onPress: onCancel, quiet: true },
        { title: t('t_text_common_confirm'), onPress: onConfirm },
      ]}
    >
      <MyInput boxed {...field} maxLength={20} autoFocus />
    </CardDialog>
  );
}
