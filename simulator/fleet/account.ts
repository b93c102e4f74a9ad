/*
 * Keeps the accounts of the fleet server: signing in and out, verification codes, registration,
 * the profile and the lists of users and projects. A code is first requested, which notes its
 * purpose under the address in world.codesSent, and a later call must match both the code and that
 * purpose. Signing in puts a token into world.sessions; ending sessions removes the user's tokens
 * and closes their websockets. The handlers change the shared world directly, so a change holds
 * for the next request at once.
 */
import { randomUUID } from 'node:crypto';
import type { Call, Family } from '../family';
import { ok, refuse } from '../wire';
import type { World } from '../world';
import { findAccount, type User } from '../world/people';
import { MODELS } from '../world/robots';
import { pictureOf } from './pictures';
import { findUser } from './session';

/** Passwords travel as the Base64 text of their UTF-8 bytes. */
const decode = (password = '') => Buffer.from(password, 'base64').toString();

/**
 * The token is passed in because it belongs to the session and not to the user. The password is
 * left out, and the role travels as is_admin.
 */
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

/** A user has one session: a new one ends the old one, and tells it. */
function signIn(call: Call, user: User) {
  const message = 'This account has signed in on another device';
  // The old sessions must end before the new token is stored: endSessions deletes every token of
  // this user and would take the new one along.
  endSessions(call, user, { type: 'otherlogin', uuid: randomUUID(), message });
  const token = randomUUID();
  call.world.sessions.set(token, user.openid);
  return ok(profile(user, token));
}

/**
 * Ends all sessions of a user, not just the caller's. Deleting from a Map while looping over it is
 * allowed. The sockets are filtered into a new array first, so the loop does not depend on the
 * shared list staying the same while sockets close.
 */
function endSessions({ world, sockets }: Call, user: User, farewell?: object) {
  for (const [token, openid] of world.sessions) {
    if (openid === user.openid) world.sessions.delete(token);
  }
  for (const socket of sockets.filter(({ openid }) => openid === user.openid)) {
    if (farewell) socket.send(farewell);
    socket.close();
  }
}

/** What a verification code is for. */
const PURPOSE = { signIn: '0', register: '1', recover: '2', check: '3', bind: '4', remove: '5' };

/**
 * A phone number goes before a mailbox, and an empty text counts as absent, so the result is ""
 * when neither was given.
 */
const addressOf = ({ phone, mailbox }: Record<string, string>) => phone || mailbox || '';
/**
 * The check for an empty address matters because users without a phone or mailbox hold "" there,
 * and "" would otherwise find the first of them.
 */
const ownerOf = (world: World, address: string) =>
  world.users.find((user) => address && [user.phone, user.mailbox].includes(address));

/**
 * Reached without a session, because codes for signing in, registering and recovering are asked
 * for by people who are not signed in. For the other purposes it looks up the user itself.
 */
function sendCode(call: Call) {
  const { form, world } = call;
  const { type = '' } = form;
  const address = addressOf(form);
  if (!address) return refuse(400, 'Please enter a phone number or an e-mail address');
  if (!Object.values(PURPOSE).includes(type)) return refuse(400, 'Unknown kind of code');
  const user = findUser(call, world);
  // Compares texts, which works because the line before lets only the one-digit purposes through:
  // "3", "4" and "5" need a session, "0" to "2" do not.
  if (type >= PURPOSE.check && !user) return refuse(504, 'Please sign in again');
  const owner = ownerOf(world, address);
  // A new address must be free, for registering as for binding. Signing in and recovering need an
  // address with an owner, and checking and removing need the caller to be that owner.
  if (type === PURPOSE.register || type === PURPOSE.bind) {
    if (owner) return refuse(400, 'This address belongs to another account');
  } else if (!owner || (type >= PURPOSE.check && owner !== user)) {
    return refuse(400, 'No account has this address');
  }
  // An address holds one purpose at a time. Whoever asks for "0" and then "2" can recover the
  // password, but no longer sign in with a code until asking again.
  world.codesSent.set(address, type);
  return ok();
}

/** The refusal of a code, or nothing when it is right for its address and purpose. */
function refuseCode({ world, form }: Call, purpose = '') {
  // Leaves the entry in codesSent, so a client can test a code through /account/verify and still
  // use it in the step that follows. Callers that use a code up delete the entry themselves.
  const right =
    form.verifycode === world.verifyCode && world.codesSent.get(addressOf(form)) === purpose;
  return right ? undefined : refuse(400, 'Wrong verification code');
}

function register(call: Call) {
  const { world, form } = call;
  const { username = '', password } = form;
  // The name is checked first and the code is used up only after both checks, so someone whose
  // name is taken can try another name with the same code.
  const refused = refuseName(call) ?? refuseCode(call, PURPOSE.register);
  if (refused) return refused;
  world.codesSent.delete(addressOf(form));
  // A new user belongs to no project and is therefore absent from /account/userlist. The displayed
  // name, nike, starts as the user name.
  world.users.push({
    id: randomUUID(),
    openid: randomUUID(),
    username,
    password: decode(password),
    phone: form.phone ?? '',
    mailbox: form.mailbox ?? '',
    nike: username,
    avatar: '',
    role: '0',
    projectIds: [],
    notices: { exceptionAlert: true, operationLog: true },
  });
  return ok();
}

const refuseName = ({ world, form }: Call) =>
  world.users.some((user) => user.username === form.username)
    ? refuse(400, 'This user name is taken')
    : undefined;

export const account: Family<User> = {
  open: {
    'POST /account/login': (call) => {
      const { form, world } = call;
      // The mere presence of phone selects signing in by code. An empty phone finds no owner and
      // is refused; it does not fall through to the password.
      if (form.phone !== undefined) {
        const user = ownerOf(world, form.phone);
        if (!user) return refuse(400, 'No account has this phone number');
        const refused = refuseCode(call, PURPOSE.signIn);
        if (refused) return refused;
        world.codesSent.delete(form.phone);
        return signIn(call, user);
      }
      const user = findAccount(world.users, form.username ?? '');
      // An unknown name and a wrong password get the same refusal, so the answer does not tell
      // which it was.
      if (!user || user.password !== decode(form.password)) {
        return refuse(400, 'Wrong user name or password');
      }
      return signIn(call, user);
    },
    'POST /account/sendsms': sendCode,
    'POST /account/sendemail': sendCode,
    'POST /account/verify': (call) => refuseCode(call, call.form.type) ?? ok(),
    'POST /account/verifyunphone': (call) => refuseName(call) ?? ok(),
    'POST /account/register': register,
    'POST /account/registerByMailbox': register,
    'POST /account/forgetpassword': (call) => {
      const { world, form } = call;
      const user = ownerOf(world, addressOf(form));
      const refused = refuseCode(call, PURPOSE.recover);
      // A wrong code is reported before a missing account. The test for the user also assures the
      // lines below that there is one.
      if (refused || !user) return refused ?? refuse(400, 'No account has this address');
      world.codesSent.delete(addressOf(form));
      user.password = decode(form.password);
      // No farewell is sent here: the sockets just close, and every device has to sign in with the
      // new password.
      endSessions(call, user);
      return ok();
    },
  },

  signedIn: {
    'POST /account/userinfo': ({ user, query }) => ok(profile(user, query.token ?? '')),

    'POST /account/logout': (call) => {
      endSessions(call, call.user);
      return ok();
    },

    'POST /account/change-password': ({ user, form }) => {
      if (decode(form.password) !== user.password) return refuse(400, 'The old password is wrong');
      if (form.newPassword !== form.confirmPassword) {
        return refuse(400, 'The two new passwords differ');
      }
      user.password = decode(form.newPassword);
      return ok();
    },

    // One changed field as a form, or a picture as "image" of a multipart form.
    'POST /account/updateuserinfo': ({ world, user, form, files, origin }) => {
      const address = addressOf(form);
      if (address && world.codesSent.get(address) !== PURPOSE.bind) {
        return refuse(400, 'This address has not been verified');
      }
      world.codesSent.delete(address);
      // An empty phone or mailbox is ignored and the old one stays, while an empty nike is taken
      // over, as only a missing field leaves that name alone.
      if (form.phone) user.phone = form.phone;
      if (form.mailbox) user.mailbox = form.mailbox;
      if (form.nike !== undefined) user.nike = form.nike;
      const picture = files.find((file) => file.field === 'image');
      if (picture) {
        // The user's id keeps pictures of the same file name apart between users; a second upload
        // of that name by the same user replaces the first. The name is encoded for the address
        // because file names can hold spaces and other special characters.
        const name = `${user.id}-${picture.name}`;
        world.uploads.set(name, picture);
        user.avatar = `${origin}/files/${encodeURIComponent(name)}`;
      }
      return ok({ avatar: user.avatar });
    },

    'POST /account/unregister': (call) => {
      const { world, user } = call;
      const refused = refuseCode(call, PURPOSE.remove);
      if (refused) return refused;
      if (user.projectIds.length > 0) return refuse(400, 'The account still belongs to a project');
      endSessions(call, user);
      // Needs user to be the very object in world.users: for a copy indexOf would give -1, and
      // splice would then remove the last user.
      world.users.splice(world.users.indexOf(user), 1);
      return ok();
    },

    // What the filters of the device list offer.
    'POST /account/projects': ({ world, user }) =>
      ok({
        status: [
          { id: 1, name: 'Online' },
          { id: 0, name: 'Offline' },
        ],
        ts: Object.values(MODELS).map(({ typeCode, typeName }) => ({
          id: typeCode,
          name: typeName,
        })),
        projects: world.projects.filter(({ id }) => user.projectIds.includes(id)),
        serviceCondition: [
          { id: 0, name: 'Free' },
          { id: 1, name: 'Used by me' },
          { id: 2, name: 'In use' },
        ],
      }),

    'POST /account/userorgan': ({ origin }) => {
      const name = 'Demo cleaning services';
      return ok({ name, logoUrl: pictureOf(name, origin) });
    },

    'POST /account/userlist': ({ world, sockets }) =>
      ok(
        world.users
          .filter((user) => user.projectIds.length > 0)
          .map((user) => ({
            id: user.id,
            account: user.username,
            name: user.nike,
            avatar: user.avatar,
            isonline: sockets.some((socket) => socket.openid === user.openid) ? 1 : 0,
            appRole: user.role,
          })),
      ),

    'POST /account/userremove': ({ world, form }) => {
      const removed = world.users.find((user) => user.id === form.id);
      if (!removed) return refuse(400, 'No such user');
      // Only the membership ends. The account and its sessions remain, but it drops out of the
      // user list and may now be unregistered.
      removed.projectIds = [];
      return ok();
    },
  },
};
