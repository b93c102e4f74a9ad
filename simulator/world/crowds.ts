import type { Part, World } from './part';
import { user } from './people';
import { MODELS, type Robot, STATE } from './robots';

const PLACES = ['Platform', 'Entrance', 'Food court', 'Waiting room', 'Ticket hall', 'Corridor'];
const STATES = [STATE.idle, STATE.charging, STATE.offline, STATE.paused];

/** Fills the world up to so many robots, which differ in all that the device list filters by. */
function addRobots({ robots, projects, maps }: World, count: number) {
  const models = Object.keys(MODELS) as Robot['model'][];
  for (let i = robots.length; i < count; i++) {
    const model = models[i % models.length]!;
    const number = String(i + 1).padStart(4, '0');
    robots.push({
      ...robots[0]!,
      id: String(101 + i),
      serial: `230104DRN${MODELS[model].productCode}AA${number}`,
      name: `${PLACES[i % PLACES.length]} ${i + 1}`,
      model,
      projectId: projects[i % 2]!.id,
      mapId: maps[i % maps.length]!.id,
      state: STATES[i % STATES.length]!,
      taskSeconds: undefined,
      userOpenid: i % 10 === 0 ? `openid-colleague-${i}` : '',
    });
  }
}

/** Fills the organisation up to so many people. */
function addPeople({ users }: World, count: number) {
  for (let i = users.length + 1; i <= count; i++) {
    const name = `colleague-${i}`;
    users.push({ ...user(String(i), name, i % 3 ? '3' : '0', ['1']), nike: `Colleague ${i}` });
  }
}

/** Many robots or people, or no robots for anybody. */
export const crowds: Part<object> = {
  begin: () => ({}),
  scenes: {
    'many-robots': (world) => addRobots(world, 45),
    'hundreds-of-robots': (world) => addRobots(world, 500),
    'hundreds-of-people': (world) => addPeople(world, 500),
    /** Nobody has joined a project. */
    'no-project': ({ users }) => {
      for (const user of users) user.projectIds = [];
    },
  },
};
