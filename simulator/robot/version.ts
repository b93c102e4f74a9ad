/*
 * Answers a signed-in user's questions about versions, the profile name and cleaning totals with
 * fixed values; no handler here reads or changes the world.
 */
import type { Family } from '../family';
import { ok } from '../wire';
import type { RobotUser } from '../world/local-robot';

/**
 * The client gets a list even for a single version number.
 */
const part = (versionNumber: string) => [{ versionNumber }];

export const version: Family<RobotUser> = {
  signedIn: {
    'GET /version/detail': () =>
      ok({
        FrontEnd: part('3.4.1'),
        BackEnd: part('3.4.0'),
        AutoRS: part('2.9.17'),
        PcPlc: part('1.12'),
      }),
    'GET /system/profileName': () => ok('standard'),
    'GET /version/unifyNumber': () => ok({ unifyNumber: '2026.11' }),
    'GET /task/cleanTotalData': () => ok({ totalArea: 12840, totalTime: 96, totalCount: 214 }),
  },
};
