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
/** Presses a button, unless it is disabled. */
type Send = RefObject<(() => unknown) | undefined>;

interface Form {
  /** In the order in which they appeared. */
  fields: readonly Field[];
  setFields: Dispatch<SetStateAction<readonly Field[]>>;
  send?: Send;
  setSend: Dispatch<SetStateAction<Send | undefined>>;
}

const FormContext = createContext<Form | null>(null);

/**
 * Around the fields and the button of a form: the keyboard's return key goes to the next field, and in
 * the last one it presses the `FormButton`. One that is quiet or destroys something is left to fingers: the
 * key then only puts the keyboard away.
 */
export function ReturnKeys({ children }: { children: ReactNode }) {
  const [fields, setFields] = useState<readonly Field[]>([]);
  const [send, setSend] = useState<Send>();
  const form = useMemo(() => ({ fields, setFields, send, setSend }), [fields, send]);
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
  const { send } = form;
  // An iPhone's number pad has no such key: a button above it takes its place.
  if (next) {
    return {
      returnKeyType: 'next',
      inputAccessoryViewButtonLabel: t('t_next'),
      // The keyboard stays up.
      submitBehavior: 'submit',
      onSubmitEditing: () => next.current?.focus(),
    };
  }
  return send
    ? {
        returnKeyType: 'go',
        inputAccessoryViewButtonLabel: t('t_text_common_confirm'),
        onSubmitEditing: () => send.current?.(),
      }
    : { returnKeyType: 'done', inputAccessoryViewButtonLabel: t('t_complete') };
}

/** Makes a button the one that the last field presses, unless it is `exempt`. */
export function useSentByReturnKey(press: () => unknown, disabled: boolean, exempt: boolean) {
  const setSend = useContext(FormContext)?.setSend;
  const send = useRef<() => unknown>(undefined);
  useEffect(() => {
    send.current = disabled ? undefined : press;
  }, [press, disabled]);
  useEffect(() => {
    if (!setSend || exempt) return;
    setSend(send);
    return () => setSend(undefined);
  }, [setSend, exempt]);
}
