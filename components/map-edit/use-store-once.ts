import { useRef } from 'react';
import type { ApiResponse } from '@/lib/client';
import type { BackendPosition } from '@/src/skiav1/converters/types';

interface Item {
  id: string;
  places: BackendPosition[];
}

/** Whatever the robot holds: one of them may lack its place. */
const isSamePlace = (a?: BackendPosition | null, b?: BackendPosition) =>
  !!a && !!b && Math.hypot(a.x - b.x, a.y - b.y) < 0.01;

/**
 * For editors that store each new item by itself. The robot may have stored one although its answer was
 * lost. So the next try looks for it in `list`, which gives what the editor doesn't know, and sends the
 * item under the id that it has there; else under "". The second function gives that id, for a deletion.
 */
export function useStoreOnce(list: () => Promise<Item[]>) {
  const unanswered = useRef<Item & { storedId: string }>(null);

  async function findStored(id: string) {
    const last = unanswered.current;
    if (last?.id !== id) return '';
    const isLast = ({ places }: Item) =>
      places.length === last.places.length &&
      places.every((place, i) => isSamePlace(place, last.places[i]));
    return last.storedId || ((await list()).find(isLast)?.id ?? '');
  }

  async function storeOnce<T>(item: Item, send: (storedId: string) => Promise<ApiResponse<T>>) {
    const storedId = await findStored(item.id);
    unanswered.current = { ...item, storedId };
    const answer = await send(storedId);
    unanswered.current = null;
    return answer;
  }
  return [storeOnce, findStored] as const;
}
