import type { Part, World } from './part';

interface RobotPasswords {
  screenLockPassword: string;
  securePassword: string;
}

interface Passwords {
  /** Of robots, by their ids; the others have those that they were delivered with. */
  passwords: Map<string, RobotPasswords>;
}

declare module './part' {
  interface World extends Passwords {}
}

export const DELIVERED: RobotPasswords = { screenLockPassword: '1234', securePassword: '123456' };

export const passwords: Part<Passwords> = {
  begin: () => ({
    passwords: new Map([['101', { screenLockPassword: '0427', securePassword: '080516' }]]),
  }),
};

export const passwordsOf = ({ passwords }: World, robotId: string) =>
  passwords.get(robotId) ?? DELIVERED;
