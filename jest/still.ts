import { screen } from '@testing-library/react-native';
import type { ComponentType } from 'react';
import { Realtime_WS as Robot_WS } from '@/api-locale/realtime';
import { pause } from '@/lib/pause';
import type { Simulators } from '@/simulator';
import { reportsOf } from '@/simulator/reports';

declare let renders: number;

/**
 * The robot of "demo" moves and uses water a hundred times, which no more than the map may show: React
 * draws nothing anew, and the app asks for nothing.
 */
export async function expectStill(simulators: Simulators, side: 'fleet' | 'robot') {
  const report = reportsOf({ simulators })[side];
  simulators.world.live = false;
  // Usually the home has done so, where many a test doesn't begin.
  if (side === 'robot') Robot_WS.connect();
  while (!simulators.sockets.some((socket) => socket.side === side)) await pause(10);
  // The first one may tell something new, and a home that has just opened looks at the network after 2 s.
  report(0);
  await pause(2500);
  simulators.received.clear();
  renders = 0;
  for (let i = 1; i <= 100; i++) report(i);
  await pause(500);
  expect(renders).toBe(0);
  expect(simulators.received.all.filter(({ method }) => method !== 'FRAME')).toEqual([]);
}

const viewsOf = (type: ComponentType<never>) =>
  screen
    .UNSAFE_getAllByType(type as ComponentType)
    .flatMap((part) => part.findAll((view) => typeof view.type === 'string'));

/** Later gives what React has drawn anew of a screen, but for what stands in these parts of it. */
export function holdViews(page: ComponentType<never>, ...parts: ComponentType<never>[]) {
  const left = parts.flatMap(viewsOf);
  const held = viewsOf(page)
    .filter((view) => !left.includes(view))
    .map((view) => [view, view.props] as const);
  return () =>
    held.flatMap(([view, props]) => (view.props === props ? [] : [JSON.stringify(view)]));
}
