import { useRef } from 'react';
import type { ApiResponse } from '@/lib/client';
import type { BackendPosition } from '@/src/skiav1/converters/types';

interface Item {
  id: string;
  places: BackendPosition[];
}

/** Whatever the backend holds: one of them may lack its place. */
const isSamePlace = (a?: BackendPosition | null, b?: BackendPosition) =>
  !!a && !!b && Math.hypot(a.x - b.x, a.y - b.y) < 0.01;

/** What the backend calls the items that it has stored, by their ids: it has them at the same places. */
export function storedIdsOf(items: Item[], stored: Item[]) {
  const left = [...stored];
  const ids = new Map<string, string>();
  for (const { id, places } of items) {
    const at = left.findIndex(
      (other) =>
        other.places.length === places.length &&
        other.places.every((place, i) => isSamePlace(place, places[i])),
    );
    // Two may lie at one place.
    if (at >= 0) ids.set(id, left.splice(at, 1)[0]!.id);
  }
  return ids;
}

/**
 * For the new items of an editor. The backend may have stored them although its answer was lost. So the
 * next try looks for them in `list`, which gives what the editor doesn't know, and sends each under the
 * id that it has there; else under "". The second function gives that id, for a deletion.
 */
export function useStoreOnce(list: () => Promise<Item[]>) {
  /** As they went out without an answer, by the ids that they have here. */
  const unanswered = useRef(new Map<string, Item & { storedId: string }>());
  const idOf = (id: string) => unanswered.current.get(id)?.storedId ?? '';

  async function find(ids: string[]) {
    const sought = ids
      .flatMap((id) => unanswered.current.get(id) ?? [])
      .filter(({ storedId }) => !storedId);
    if (sought.length === 0) return;
    const storedIds = storedIdsOf(sought, await list());
    for (const item of sought) item.storedId = storedIds.get(item.id) ?? '';
  }

  async function storeOnce<T>(
    items: Item[],
    send: (idOf: (id: string) => string) => Promise<ApiResponse<T>>,
  ) {
    await find(items.map(({ id }) => id));
    for (const item of items) {
      unanswered.current.set(item.id, { ...item, storedId: idOf(item.id) });
    }
    const answer = await send(idOf);
    for (const { id } of items) {
      // What was stored before it was refused is still there.
      if (answer.code === 200 || !idOf(id)) unanswered.current.delete(id);
    }
    return answer;
  }

  async function findStored(id: string) {
    await find([id]);
    return idOf(id);
  }
  return [storeOnce, findStored] as const;
}
