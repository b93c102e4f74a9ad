import { useFocusEffect } from 'expo-router';
import { useCallback, useState } from 'react';

/** Several rows of a list, chosen together. */
export interface Selection {
  /** The user chooses rows. */
  isOn: boolean;
  /** Ids of the chosen rows, in the order of his taps. */
  ids: readonly string[];
  /** The button for all rows shows that it has chosen them. */
  isAllLit: boolean;
  /** He has chosen some, and the list is to stay as it is. */
  hasTicks: boolean;
  toggle: (id: string) => void;
  /** The button's work: begins the choice, and then chooses all rows or none. */
  press: () => void;
  end: () => void;
}

const toggled = (ids: readonly string[], id: string) =>
  ids.includes(id) ? ids.filter((other) => other !== id) : [...ids, id];

/** Over the fleet server: the chosen rows are forgotten with the load that brought them. */
export function useLoadSelection(load: unknown, rows: readonly string[]): Selection {
  const [isOn, setOn] = useState(false);
  const [isAllLit, setAllLit] = useState(false);
  const [held, setHeld] = useState<{ of?: unknown; ids: readonly string[] }>({ ids: [] });
  const ids = held.of === load ? held.ids : [];
  const choose = (next: readonly string[]) => setHeld({ of: load, ids: next });

  return {
    isOn,
    ids,
    isAllLit,
    hasTicks: isOn && ids.length > 0,
    toggle: (id) => choose(toggled(ids, id)),
    press() {
      if (!isOn) return setOn(true);
      const choosesAll = !(rows[0] !== undefined && ids.includes(rows[0]));
      choose(choosesAll ? rows : []);
      setAllLit(choosesAll);
    },
    end: () => setOn(false),
  };
}

/** On the robot's own network: the choice lasts until the user leaves the screen. */
export function useVisitSelection(rows: readonly string[]): Selection {
  const [chosen, setChosen] = useState<readonly string[]>();
  useFocusEffect(useCallback(() => () => setChosen(undefined), []));
  const ids = chosen?.filter((id) => rows.includes(id)) ?? [];
  const isAllLit = rows.length > 0 && ids.length === rows.length;

  return {
    isOn: chosen !== undefined,
    ids,
    isAllLit,
    hasTicks: ids.length > 0,
    toggle: (id) => setChosen(toggled(ids, id)),
    press: () => setChosen(chosen && !isAllLit ? rows : []),
    end: () => setChosen(undefined),
  };
}
