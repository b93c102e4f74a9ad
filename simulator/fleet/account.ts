import { randomUUID } from 'node:crypto';
import type { Call, Family } from '../routes';
import { ok, refuse } from '../wire';
import type { User, World } from '../world';

/** Passwords travel as the Base64 text of their UTF-8 bytes. */
const decode = (password = '') => Buffer.from(password, 'base64').toString();

const profile = (user: User, token: string) => ({
  openid: user.openid,
  token,
  username: user.username,
  nike: user.nike,
  avatar: user.avatar,
  phone: user.phone,
  mailbox: user.mailbox,
  is_admin: user.role,
});

function signIn({ world, sockets }: Call, user: User) {
  const token = randomUUID();
  for (const [old, openid] of world.sessions) {
    if (openid === user.openid) world.sessions.delete(old);
  }
  world.sessions.set(token, user.openid);
  for (const socket of sockets.filter((s) => s.side === 'fleet' && s.openid === user.openid)) {
    socket.send({
      type: 'otherlogin',
      uuid: randomUUID(),
      message: 'This account has signed in on another device',
    });
    socket.close();
  }
  return ok(profile(user, token));
}

const codeFits = (world: World, to: string, code = '') =>
  world.codesSent.has(to) && code === world.verifyCode;

export const account: Family<User> = {
  open: {
    'POST /account/login': (call) => {
      const { form, world } = call;
      if (form.phone) {
        const user = world.users.find((u) => u.phone === form.phone);
        if (!user) return refuse(400, 'No account has this phone number');
        if (!codeFits(world, form.phone, form.verifycode)) {
          return refuse(400, 'Wrong verification code');
        }
        return signIn(call, user);
      }
      const user = world.users.find((u) => [u.username, u.phone].includes(form.username ?? ''));
      if (!user || user.password !== decode(form.password)) {
        return refuse(400, 'Wrong user name or password');
      }
      return signIn(call, user);
    },
  },
  signedIn: {
    'POST /account/userinfo': ({ user, query }) => ok(profile(user, query.token ?? '')),
    'POST /account/logout': ({ world, form }) => {
      world.sessions.delete(form.token ?? '');
      return ok();
    },
  },
};
