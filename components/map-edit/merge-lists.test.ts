/*
 * Checks how a list from the server and the user's own are merged, starting from the same two
 * loaded items. The table covers edits on either side with nothing marked as deleted; the last
 * test covers deletion.
 */
import { mergeLists } from './merge-lists';

interface Item {
  id: string;
  place: string;
  lift?: string;
}

const door: Item = { id: '1', place: 'door', lift: 'A' };
const hall: Item = { id: '2', place: 'hall' };
const loaded = [door, hall];
/**
 * Keeps id and lift, so that only the place counts as changed.
 */
const to = (place: string): Item => ({ ...door, place });
const drawn: Item = { id: 'g_5', place: 'stairs' };
/**
 * The cast gets a number past the type; ids are matched as strings, so 1 still finds '1'.
 */
const numbered = { ...door, id: 1 as never };

test.each<[string, { theirs?: Item[]; mine?: Item[]; sent?: Item[] }, Item[]]>([
  ['moved there', { theirs: [to('yard'), hall] }, [to('yard'), hall]],
  ['moved here', { mine: [to('yard'), hall] }, [to('yard'), hall]],
  ['moved in both', { theirs: [to('roof')], mine: [to('yard')] }, [to('yard')]],
  [
    'moved here, and given another lift there',
    { theirs: [{ ...door, lift: 'B' }], mine: [to('yard')] },
    [{ ...to('yard'), lift: 'B' }],
  ],
  ['deleted there', { theirs: [hall] }, [hall]],
  [
    'deleted there, moved here',
    { theirs: [hall], mine: [to('yard'), hall] },
    [hall, { ...to('yard'), id: '' }],
  ],
  [
    'new in both',
    { theirs: [hall, { id: '3', place: 'roof' }], mine: [hall, drawn] },
    [hall, { id: '3', place: 'roof' }, { ...drawn, id: '' }],
  ],
  [
    'known there by a number',
    { theirs: [numbered], mine: [to('yard')] },
    [{ ...numbered, place: 'yard' }],
  ],
  [
    'stored without an answer, then put back',
    { theirs: [to('yard'), hall], sent: [to('yard'), hall] },
    loaded,
  ],
  ['new, and lost on its way', { mine: [drawn], sent: [drawn] }, [...loaded, { ...drawn, id: '' }]],
])('%s', (_, { theirs = loaded, mine = loaded, sent }, kept) => {
  // A sent list counts as a second former state: 'door' equals the loaded place but not the sent
  // 'yard', so putting it back is still a change.
  const former = sent ? [loaded, sent] : [loaded];
  expect(mergeLists({ theirs, mine, former, deleted: [] }).kept).toEqual(kept);
});

test('what is deleted goes, as the server has it by now, if it still has it', () => {
  const theirs = [to('yard')];
  // Hall is no longer in `theirs`, so `gone` holds just the door, at 'yard'.
  const lists = mergeLists({ theirs, mine: [], former: [loaded], deleted: [door, hall] });
  expect(lists).toEqual({ kept: [], gone: theirs });
});
