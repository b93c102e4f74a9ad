/*
 * Checks how splitDescription cuts a description into plain pieces and links.
 */
import { splitDescription } from './agreement';

const titles = { user: 'Terms', privacy: 'Privacy' };
const user = { text: 'Terms', opens: 'user' };
const privacy = { text: 'Privacy', opens: 'privacy' };

// Just the first place of a title becomes a link. A "::" in the description itself is cut out as
// well, so "Read:: Terms" gives three pieces.
test.each([
  ['both titles', 'Read Terms and Privacy.', ['Read ', user, ' and ', privacy, '.']],
  ['a title twice', 'Terms, our Terms, Privacy', [user, ', our Terms, ', privacy]],
  ['no title', 'Read it', ['Read it']],
  ['a "::"', 'Read:: Terms', ['Read', ' ', user]],
])('links in a description with %s', (_, description, pieces) => {
  expect(splitDescription(description, titles)).toEqual(
    pieces.map((piece) => (typeof piece === 'string' ? { text: piece } : piece)),
  );
});
