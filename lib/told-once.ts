/** Hands a value on only when it differs from the one before; `last` is known already. */
export const toldOnce =
  <Value>(last: NoInfer<Value>, listener: (value: Value) => void) =>
  (value: Value) => {
    if (value === last) return;
    last = value;
    listener(value);
  };
