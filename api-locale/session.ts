import type { RequestFeedback } from '@/lib/client';

/** The sign-in on the robot that a request belongs to. */
export interface LocalAsker {
  token: string;
  /** Grows with each end of a sign-in and each other address. */
  visit: number;
}

/** Where the robot is and who is signed in on it, as far as requests and frames need to know. */
interface RobotLink extends RequestFeedback<LocalAsker> {
  baseHttpUrl(): string;
  baseWebsocketUrl(): string;
  asker(): LocalAsker;
  /** The robot has given the user another token. */
  takeToken(token: string): void;
}

let link: RobotLink = {
  baseHttpUrl: () => '',
  baseWebsocketUrl: () => '',
  asker: () => ({ token: '', visit: 0 }),
  takeToken: () => {},
  refused: () => {},
  unanswered: () => {},
  sessionEnded: () => {},
};

/** The robot's stores fill this in when they are created. */
export const provideRobotLink = (provided: RobotLink) => {
  link = provided;
};

export const robotLink = () => link;
