import { randomUUID } from 'node:crypto';
import type { Family } from '../family';
import { ok, refuse } from '../wire';
import type { RobotUser } from '../world/local-robot';

export const user: Family<RobotUser> = {
  open: {
    // The password comes as typed here; the token goes back in a header, not in the body.
    'POST /user/login': ({ world, json }) => {
      const { account, password } = world.robotUser;
      if (json?.account !== account || json?.password !== password) {
        return refuse(400, 'Wrong account or password');
      }
      world.robotToken = randomUUID();
      return { ...ok({ account }), headers: { 'x-token': world.robotToken } };
    },
  },
  signedIn: {
    'GET /user/info': ({ world }) =>
      ok({ account: world.robotUser.account, username: 'Demo', userId: '1', roleId: '1' }),
  },
};
