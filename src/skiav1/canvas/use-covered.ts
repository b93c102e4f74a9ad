import { useEffect, useState } from 'react';

/** Milliseconds: by then the screen that comes over this one has arrived. */
const TRANSITION = 1000;

/** True once the screen that came over this one has arrived. */
export function useCovered(isInFront: boolean) {
  const [isCovered, setCovered] = useState(false);
  useEffect(() => {
    if (isInFront) return;
    const timer = setTimeout(() => setCovered(true), TRANSITION);
    return () => {
      clearTimeout(timer);
      setCovered(false);
    };
  }, [isInFront]);
  return isCovered && !isInFront;
}
