/**
 * For what a save is about to build on. An answer may lack what its backend holds all the same: then it is
 * read once more, and the second answer counts.
 */
export async function lookTwice<T>(
  look: () => Promise<T>,
  hasFound = (answer: T): boolean => answer !== undefined,
): Promise<T> {
  const first = await look();
  return hasFound(first) ? first : look();
}
