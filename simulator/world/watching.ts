import type { Part, World } from './part';

interface Watching {
  /** The robot whose map a user has asked for last, by `openid`. */
  watched: Map<string, string>;
}

declare module './part' {
  interface World extends Watching {}
}

export const watching: Part<Watching> = { begin: () => ({ watched: new Map() }) };

/** Who has chosen a robot hears of that one; who may only look, of the one on his screen. */
export function robotFor({ robots, users, watched }: World, openid: string) {
  const chosen = robots.find(({ userOpenid }) => userOpenid && userOpenid === openid);
  const mayOnlyLook = users.find((user) => user.openid === openid)?.role === '0';
  return chosen ?? (mayOnlyLook ? robots.find(({ id }) => id === watched.get(openid)) : undefined);
}
