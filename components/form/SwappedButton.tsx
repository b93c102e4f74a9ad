import { type ComponentProps, useEffect, useState } from 'react';
import { FormButton } from './FormButton';

/** So long it takes no press that was still meant for the one before it, in ms. */
const SECOND_TAP = 500;

/** A `FormButton` that comes where the user has just pressed another one. */
export function SwappedButton({ disabled = false, ...button }: ComponentProps<typeof FormButton>) {
  const [isNew, setNew] = useState(true);
  useEffect(() => {
    const timer = setTimeout(() => setNew(false), SECOND_TAP);
    return () => clearTimeout(timer);
  }, []);
  return <FormButton {...button} disabled={disabled || isNew} />;
}
