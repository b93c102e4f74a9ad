import { Keyboard } from 'react-native';

export const dismissKeyboard = () => Keyboard.dismiss();

/** Whether the on-screen keyboard is up. */
export const isKeyboardShown = () => Keyboard.isVisible();
