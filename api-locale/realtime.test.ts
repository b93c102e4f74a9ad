/*
 * Cuts the robot's websocket a hundred times and checks that the reconnecting leaves no second
 * socket or timer behind.
 */
import { launchSimulators } from '@/simulator/in-test';
import { RealtimeWebsocket } from './realtime';

const sim = launchSimulators();

test('a hundred lost connections leave one, with one heartbeat and one way back', async () => {
  sim.world.live = false;
  const socket = new RealtimeWebsocket({ reconnectDelayMs: 1, pingDelayMs: 100 });
  const opened = () => new Promise<void>((resolve) => socket.on('open', resolve));
  const connections = () => sim.received.find('/robot').length;
  const pings = () => sim.received.frames('HEARTBEAT');
  const pause = () => new Promise((resolve) => setTimeout(resolve, 400));

  let open = opened();
  socket.connect(`ws://127.0.0.1:${sim.robot.socketPort}/robot`);
  for (let cuts = 0; cuts < 100; cuts++) {
    await open;
    // Listening for the next `open` must begin before the cut, since the way back takes only 1 ms.
    open = opened();
    for (const client of [...sim.sockets]) client.close();
  }
  await open;
  sim.received.clear();
  sim.answer({ frame: 'HEARTBEAT', drop: true });
  await pause();
  // The pause spans four ping intervals, so a heartbeat left over from an earlier connection would
  // add frames here.
  expect(pings()).toEqual([{ type: 'HEARTBEAT', msg: 'PING' }]);
  expect([sim.sockets.length, connections()]).toEqual([1, 0]);

  for (const client of [...sim.sockets]) client.close();
  await pause();
  expect([sim.sockets.length, connections()]).toEqual([1, 1]);
  socket.end();
});
