import { useIsFocused } from 'expo-router';
import { type RefObject, useCallback, useState } from 'react';
import { useCovered } from '@/src/skiav1/canvas/use-covered';
import type { SceneClaim } from '@/src/skiav1/scene/claim';

/** The time from one set-up of the scene to the next. */
export interface Visit {
  mapId: string;
  number: number;
  /** The loading card shows once for each. */
  cardNumber: number;
  /** The screen has let go of the scene, or another one has taken it. */
  isOver: boolean;
  /** None before the set-up and after the end. */
  claim: RefObject<SceneClaim | null>;
}

interface VisitOptions {
  mapId: string;
  followsFocus: boolean;
  showsReturn: boolean;
}

const NONE: Visit = { mapId: '', number: 0, cardNumber: 0, isOver: true, claim: { current: null } };

/**
 * When a screen sets up the one scene: only in front, for each map, and again when it comes back
 * without the scene. What changes while another screen covers it waits until then.
 */
export function useVisit({ mapId, followsFocus, showsReturn }: VisitOptions) {
  const isFocused = useIsFocused();
  const isCovered = useCovered(isFocused);
  const [wasFocused, setWasFocused] = useState(false);
  const [visit, setVisit] = useState(NONE);

  if (isFocused !== wasFocused) {
    setWasFocused(isFocused);
    const isLost = visit.claim.current?.isHeld() === false;
    if (isFocused && (isLost || followsFocus)) setVisit({ ...visit, isOver: true });
  } else if (isCovered && followsFocus && !visit.isOver) {
    // Not before: the user sees the map until the next screen has slid over it.
    setVisit({ ...visit, isOver: true });
  } else if (isFocused && (visit.isOver || visit.mapId !== mapId)) {
    const number = visit.number + 1;
    const isReturn = number > 1 && visit.mapId === mapId;
    const cardNumber = isReturn && !showsReturn ? visit.cardNumber : number;
    setVisit({ mapId, number, cardNumber, isOver: false, claim: { current: null } });
  }

  const restart = useCallback(() => setVisit((last) => ({ ...last, mapId: '', isOver: true })), []);
  return [visit, restart] as const;
}

/** A record that begins anew with each visit. `change` is for what still belongs to this one. */
export function useVisitState<T extends object>(visit: Visit, beginning: T) {
  const [held, setHeld] = useState({ visit, record: beginning });
  const change = useCallback(
    (fields: Partial<T>) =>
      setHeld((last) => ({
        visit,
        record: { ...(last.visit === visit ? last.record : beginning), ...fields },
      })),
    [visit, beginning],
  );
  return [held.visit === visit ? held.record : beginning, change] as const;
}
