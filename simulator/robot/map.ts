import type { Call, Family } from '../family';
import { planRecord, wallRecord } from '../plan-record';
import { ok, refuse } from '../wire';
import type { RobotUser } from '../world/local-robot';
import { areaOf, coverage, PATH_WIDTH } from '../world/plans';

const find = ({ world }: Call, id?: string) => world.plans.find((plan) => plan.id === id);
const noPlan = () => refuse(400, 'No such plan');

export const map: Family<RobotUser> = {
  signedIn: {
    'GET /map/planDetail': (call) => {
      const plan = find(call, call.query.planId);
      const name = call.world.maps.find(({ id }) => id === plan?.mapId)?.name ?? '';
      return plan ? ok(planRecord(plan, name)) : noPlan();
    },
    'GET /map/virtualWall': (call) => {
      const plan = find(call, call.query.planId);
      return plan ? ok(plan.walls.map((wall) => wallRecord(wall, plan))) : noPlan();
    },
    'GET /map/plan/path': (call) => {
      const plan = find(call, call.query.planId);
      if (!plan) return noPlan();
      return ok({
        planId: plan.id,
        pathPositions: coverage(plan).map((path) => path.map(({ x, y }) => ({ x, y, z: 0 }))),
        pathWidth: PATH_WIDTH,
        planArea: areaOf(plan),
      });
    },
  },
};
