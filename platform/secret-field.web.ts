import type { TextInputProps } from 'react-native';

/** Browsers fill in and offer to keep whatever stands in a password input; this one is a text input. */
export const secretField = (hidden: boolean): TextInputProps => ({
  secureTextEntry: false,
  autoComplete: 'off',
  style: hidden && ({ WebkitTextSecurity: 'disc' } as object),
});
