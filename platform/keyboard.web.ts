/** A browser hides its own; here it would take the focus from the field that was just clicked. */
export const dismissKeyboard = () => {};
