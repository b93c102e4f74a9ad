import { type Dispatch, type SetStateAction, useState } from 'react';

/**
 * State of a sheet that its owner shows and hides: made anew at each opening, and when what it was
 * made from (`source`) changes while it is open.
 */
export function useOpeningState<State>(
  visible: boolean,
  make: () => State,
  source = '',
): [State, Dispatch<SetStateAction<State>>] {
  const [state, setState] = useState(make);
  const opening = `${visible} ${source}`;
  const [seen, setSeen] = useState(opening);
  if (opening !== seen) {
    setSeen(opening);
    if (visible) setState(make);
  }
  return [state, setState];
}
