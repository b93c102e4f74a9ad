import type { TextInputProps } from 'react-native';

/** For a text input with a secret that is not the user's own: nothing fills it in or offers to keep it. */
export const secretField = (hidden: boolean): TextInputProps => ({
  secureTextEntry: hidden,
  autoComplete: 'off',
  textContentType: 'none',
  importantForAutofill: 'no',
});
