import { MyInput } from './MyInput';

interface NewPasswordInputProps {
  label: string;
  placeholder: string;
  value: string;
  onChangeText: (text: string) => void;
}

/** For a password that is being chosen, or repeated. */
export const NewPasswordInput = (field: NewPasswordInputProps) => (
  <MyInput
    {...field}
    keyboardType="password"
    autoComplete="new-password"
    maxLength={18}
    secureTextEntry
    inlineLabel
  />
);
