/** A browser hides its own; here it would take the focus from the field that was just clicked. */
export const dismissKeyboard = () => {};

/** A tap beside the field hides it before anything else hears of the tap. */
export const isKeyboardShown = () => false;

/** A browser doesn't tell. */
export const onKeyboardHidden = (_: () => void) => () => {};
