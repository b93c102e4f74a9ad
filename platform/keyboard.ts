import { Keyboard } from 'react-native';

export const dismissKeyboard = () => Keyboard.dismiss();

/** Whether the on-screen keyboard is up. */
export const isKeyboardShown = () => Keyboard.isVisible();

/** Android's back key hides it without a word to the field. Returns its own undo. */
export function onKeyboardHidden(listener: () => void): () => void {
  const subscription = Keyboard.addListener('keyboardDidHide', listener);
  return () => subscription.remove();
}
