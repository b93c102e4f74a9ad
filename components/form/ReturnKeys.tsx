import {
  createContext,
  type Dispatch,
  type ReactNode,
  type RefObject,
  type SetStateAction,
  useContext,
  useEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import type { TextInput, TextInputProps } from 'react-native';
import { useAppTranslation } from '@/locales';

type Field = RefObject<TextInput | null>;

interface Form {
  /** In the order in which they appeared. */
  fields: readonly Field[];
  setFields: Dispatch<SetStateAction<readonly Field[]>>;
  /** Presses the button, unless it is disabled. */
  send: RefObject<(() => unknown) | undefined>;
}

const FormContext = createContext<Form | null>(null);

/**
 * Around the fields and the button of a form: the keyboard's return key goes to the next field, and in
 * the last one it presses the `FormButton` that isn't quiet.
 */
export function ReturnKeys({ children }: { children: ReactNode }) {
  const [fields, setFields] = useState<readonly Field[]>([]);
  const send = useRef<() => unknown>(undefined);
  const form = useMemo(() => ({ fields, setFields, send }), [fields]);
  return <FormContext value={form}>{children}</FormContext>;
}

/** What a text field needs for it. */
export function useReturnKey(field: Field): TextInputProps {
  const { t } = useAppTranslation();
  const form = useContext(FormContext);
  const setFields = form?.setFields;
  useEffect(() => {
    setFields?.((now) => [...now, field]);
    return () => setFields?.((now) => now.filter((other) => other !== field));
  }, [setFields, field]);

  const place = form?.fields.indexOf(field) ?? -1;
  if (!form || place < 0) return {};
  const next = form.fields[place + 1];
  return next
    ? {
        returnKeyType: 'next',
        // An iPhone's number pad has no such key: a button above it takes its place.
        inputAccessoryViewButtonLabel: t('t_next'),
        // The keyboard stays up.
        submitBehavior: 'submit',
        onSubmitEditing: () => next.current?.focus(),
      }
    : {
        returnKeyType: 'go',
        inputAccessoryViewButtonLabel: t('t_text_common_confirm'),
        onSubmitEditing: () => form.send.current?.(),
      };
}

/** Makes a button the one that the last field presses, unless it is `exempt`. */
export function useSentByReturnKey(press: () => unknown, exempt: boolean) {
  const send = useContext(FormContext)?.send;
  useEffect(() => {
    if (!send || exempt) return;
    send.current = press;
    return () => {
      send.current = undefined;
    };
  }, [send, press, exempt]);
}
