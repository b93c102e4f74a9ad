/*
 * Takes the commands for recording maps and routes, and reports how the recordings go. The
 * requests only turn their query or body into settings; `commandMapRecording` and
 * `commandRouteRecording` act on these and give the answer. The two reports look the recording up
 * in `world` at each turn and return nothing when there is none to tell of.
 */
import type { Family } from '../family';
import { commandMapRecording, commandRouteRecording, mapProgress, routeState } from '../recordings';
import { ok } from '../wire';
import { itself, type RobotUser } from '../world/local-robot';
import { reportedRecording } from '../world/map-recordings';
import { routeRecordingOf } from '../world/route-recordings';

export const recordings: Family<RobotUser> = {
  signedIn: {
    // `method` 2 extends a map.
    'GET /map/recordMap': ({ world, query }) => {
      // `method` is compared as text because it comes from the query. For another value than '2'
      // the settings have no `originMapId`, even if the query names a map.
      const { status, method, mapName = '', floorNum = '', originMapId = '' } = query;
      return commandMapRecording(world, itself(world), status, {
        name: mapName,
        floor: floorNum,
        identifyTriangle: query.identifyTriangle === 'true',
        ...(method === '2' && { originMapId }),
      });
    },

    'GET /map/recordPlan': ({ world }) => {
      // Without a recording the answer is still ok, only without a route state.
      const recording = routeRecordingOf(world, itself(world).id);
      return ok(recording && routeState(recording, world));
    },
    'POST /map/recordPlan': ({ world, json }) => {
      const { status, planId, mapId, planName: name, planType, interval } = json ?? {};
      // A missing type or interval becomes NaN here, not undefined.
      const settings = { planId, mapId, name, type: Number(planType), interval: Number(interval) };
      return commandRouteRecording(world, itself(world), status, settings);
    },
  },
  reports: [
    {
      every: 1000,
      frame(world) {
        const recording = reportedRecording(world, itself(world).id);
        if (!recording) return;
        // The floor is kept as text: '3' becomes 3, while 'B1', an empty text and '0' all give
        // undefined.
        const floorNum = Number(recording.map.floor) || undefined;
        const content = { ...mapProgress(recording), floorNum, timestamp: Date.now() };
        return { type: 'REALTIME_MAPPING', content };
      },
    },
    {
      every: 200,
      // One point at a time.
      frame(world) {
        const recording = routeRecordingOf(world, itself(world).id);
        // Nothing is sent unless the recording is marked fresh. The content is a list even for one
        // point, and is empty while the route has none.
        if (!recording?.isFresh) return;
        return { type: 'STRUCTURED_POINT', content: routeState(recording, world).points.slice(-1) };
      },
    },
  ],
};
