/*
 * Keeps a user's notice settings, projects and role. The signed-in user changes only their own
 * notices; the other requests name the user they concern, by id or by account. Changes to projects
 * and roles go through `change`, which refuses when nobody is found.
 */
import type { Call, Family } from '../family';
import { ok, refuse } from '../wire';
import type { World } from '../world';
import { findAccount, type User } from '../world/people';

/**
 * `belongs` chooses the projects, so one function serves both the user's own and all the others.
 */
const projectsOf = (world: World, belongs: (id: string) => boolean) =>
  world.projects
    .filter(({ id }) => belongs(id))
    .map(({ id, name }) => ({ projectId: id, projectName: name }));

/**
 * An id in the body goes before one in the query. It may be a number, while users are compared by
 * text.
 */
const byId = ({ world, json, query }: Call) =>
  world.users.find((user) => user.id === String(json?.userId ?? query.userId));

/**
 * As text, to match the ids that users hold; a request without any gives an empty list, which
 * changes no projects.
 */
const ids = (call: Call): string[] => (call.json?.projectIds ?? []).map(String);

/** Runs a change on the user that a request names. */
const change = (user: User | undefined, apply: (user: User) => void) => {
  // Refused before `apply` runs, so the callbacks can count on a user.
  if (!user) return refuse(400, 'No such user');
  apply(user);
  return ok();
};

const join = (user: User, projectIds: string[]) => {
  // The set drops what the user already has: a and b joined with b and c give a, b and c.
  user.projectIds = [...new Set([...user.projectIds, ...projectIds])];
};

export const user: Family<User> = {
  signedIn: {
    'GET /user/msgCnf': ({ user }) => ok(user.notices),
    'PUT /user/msgCnf': ({ user, json }) => {
      const kind = { '2': 'operationLog', '3': 'exceptionAlert' }[String(json?.msgType)];
      // The text 'false' is refused too: it would count as true if it were stored.
      if (!kind || typeof json.turnedOn !== 'boolean') return refuse(400, 'Unknown setting');
      user.notices = { ...user.notices, [kind]: json.turnedOn };
      return ok(user.notices);
    },

    'GET /user/queryUserProjects': (call) => {
      const asked = byId(call);
      if (!asked) return refuse(400, 'No such user');
      return ok({ projects: projectsOf(call.world, (id) => asked.projectIds.includes(id)) });
    },
    // Asked without a user for one who is only being added.
    'GET /project/userNotBelongProjects': (call) =>
      ok(projectsOf(call.world, (id) => !byId(call)?.projectIds.includes(id))),

    'POST /user/addUser2Project': (call) => {
      // Found by account, not by id. This request sets the role along with the projects, whereas
      // `addProject2User` leaves the role alone.
      const { account, appRole } = call.json ?? {};
      return change(findAccount(call.world.users, String(account)), (user) => {
        join(user, ids(call));
        user.role = appRole;
      });
    },
    'POST /user/addProject2User': (call) => change(byId(call), (user) => join(user, ids(call))),
    'POST /user/removeUserFromProject': (call) =>
      change(byId(call), (user) => {
        user.projectIds = user.projectIds.filter((id) => !ids(call).includes(id));
      }),
    'PUT /user/updateUserAppRole': (call) =>
      change(byId(call), (user) => {
        user.role = call.json.appRole;
      }),
  },
};
