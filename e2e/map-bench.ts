import type { CDPSession, Page } from 'playwright-core';
import { buildWorkshop } from '../scripts/bundles.mjs';
import { type App, startApp } from './app';

/** Where two fingers stand, a frame apart: distance from the middle, its place, and the turn. */
type Step = (part: number) => { reach?: number; x?: number; y?: number; turn?: number };

const FRAMES = 90;

const gestures: Record<string, Step> = {
  Pan: (part) => ({ x: 120 * Math.sin(part * 6.28), y: 160 * Math.sin(part * 12.57) }),
  Pinch: (part) => ({ reach: 70 + 50 * Math.sin(part * 6.28) }),
  Turn: (part) => ({ turn: 1.2 * Math.sin(part * 6.28) }),
};

async function play(touch: CDPSession, step: Step, frames = FRAMES) {
  const touchPoints = (part: number) => {
    const { reach = 70, x = 0, y = 0, turn = 0 } = step(part);
    return [1, -1].map((side, id) => ({
      id,
      x: 195 + x + side * reach * Math.cos(turn),
      y: 390 + y + side * reach * Math.sin(turn),
    }));
  };
  const send = (type: 'touchStart' | 'touchMove' | 'touchEnd', points: object[]) =>
    touch.send('Input.dispatchTouchEvent', { type, touchPoints: points as never });
  await send('touchStart', touchPoints(0));
  for (let i = 1; i <= frames; i++) {
    await Promise.all([
      send('touchMove', touchPoints(i / frames)),
      new Promise((next) => setTimeout(next, 16)),
    ]);
  }
  await send('touchEnd', []);
}

interface Watch {
  frames: number[];
  /** From the map's last move until its picture was sharp again. */
  sharpAfter: number;
}

/** Notes in the page when frames come. */
function watchFrames() {
  // The first one is the small picture of the whole map.
  const { style } = document.querySelectorAll<HTMLElement>('[style*="will-change"]')[1]!;
  const watch = {
    frames: [] as number[],
    sharpAfter: 0,
    place: style.transform,
    movedAt: 0,
    look(now: number) {
      watch.frames.push(now);
      if (style.transform !== watch.place) {
        watch.place = style.transform;
        if (/^translate\(0px(, 0px)?\) rotate\(0rad\) scale\(1\)$/.test(watch.place)) {
          watch.sharpAfter = now - watch.movedAt;
        } else watch.movedAt = now;
      }
      requestAnimationFrame(watch.look);
    },
  };
  requestAnimationFrame(watch.look);
  Object.assign(window, { watch });
}

async function measure(page: Page, step: Step) {
  const touch = await page.context().newCDPSession(page);
  await play(touch, step);
  await page.waitForTimeout(600);
  await page.evaluate(watchFrames);
  await play(touch, step);
  const end = await page.evaluate(() => performance.now());
  await page.waitForTimeout(600);
  const { frames, sharpAfter } = await page.evaluate(
    () => (window as unknown as { watch: Watch }).watch,
  );
  const times = frames
    .filter((time) => time < end)
    .flatMap((time, i, all) => all[i + 1]! - time || []);
  times.sort((a, b) => a - b);
  return {
    MedianMs: times[times.length >> 1]!,
    P95Ms: times[Math.floor(times.length * 0.95)]!,
    SharpMs: sharpAfter,
  };
}

interface TraceEvent {
  name: string;
  pid: number;
  tid: number;
  /** Microseconds: when, for how long, and how much of that the processor worked for it. */
  ts: number;
  dur?: number;
  tdur?: number;
}

/**
 * Milliseconds that the processor draws for one frame, at the median: a busy machine hardly changes them.
 * With a robot on the map, the page draws in each frame; what it draws besides, for each touch event, a
 * phone does not.
 */
async function measureDrawing(page: Page, step?: Step) {
  const browser = page.context().browser()!;
  const touch = await page.context().newCDPSession(page);
  await browser.startTracing(page, { categories: ['devtools.timeline', 'toplevel'] });
  if (step) await play(touch, step, 40);
  else await page.waitForTimeout(1000);
  const events: TraceEvent[] = JSON.parse(`${await browser.stopTracing()}`).traceEvents;
  const runs = events.filter(({ name }) => name === 'FireAnimationFrame');
  const [{ pid, tid }] = runs as [TraceEvent];
  const frames = events
    .filter((task) => task.name.endsWith('::RunTask') && task.pid === pid && task.tid === tid)
    .map(({ ts, dur = 0 }) => runs.filter((run) => run.ts >= ts && run.ts < ts + dur))
    .filter((inFrame) => inFrame.length > 0)
    .map((inFrame) => inFrame.reduce((sum, { tdur = 0 }) => sum + tdur / 1000, 0));
  frames.sort((a, b) => a - b);
  return frames[frames.length >> 1]!;
}

const tenths = (value: number) => Math.round(10 * value) / 10;

async function openPhone(workshop: App, scene: string) {
  const page = await workshop.open(`/scene?scene=${scene}&robot`, {
    viewport: { width: 390, height: 844 },
    deviceScaleFactor: 3,
  });
  await page.waitForTimeout(3000);
  return page;
}

/** Maps as phones draw them, without the share of the graphics chip. */
async function measurePhone(workshop: App) {
  const figures: Record<string, number> = {};
  const hall = await openPhone(workshop, 'plan');
  figures.phonePlanPanDrawMs = tenths(await measureDrawing(hall, gestures.Pan));
  // The robot drives on.
  figures.phonePlanRestDrawMs = tenths(await measureDrawing(hall));
  await workshop.closePages();

  const page = await openPhone(workshop, 'large');
  for (const scale of [0.2, 1, 4]) {
    for (const [name, step] of Object.entries(gestures)) {
      await page.evaluate(
        `workshop.sceneManager.followTarget({ x: 1000, y: -750, angle: 0, scale: ${scale} })`,
      );
      await page.waitForTimeout(600);
      figures[`phoneMap${name}DrawMsAtScale${scale}`] = tenths(await measureDrawing(page, step));
    }
  }
  await workshop.closePages();
  return figures;
}

/** Frame times of a large map under two fingers, beside those of an empty canvas. */
export async function measureMap(): Promise<Record<string, number>> {
  const workshop = await startApp(await buildWorkshop());
  const figures = await measurePhone(workshop);
  for (const density of [1, 3]) {
    for (const scene of ['empty', 'large']) {
      const page = await workshop.open(`/scene?scene=${scene}&robot&browser`, {
        viewport: { width: 390, height: 844 },
        deviceScaleFactor: density,
      });
      await page.waitForTimeout(3000);
      for (const [name, step] of Object.entries(gestures)) {
        for (const [figure, value] of Object.entries(await measure(page, step))) {
          figures[`${scene}Map${name}${figure}At${density}x`] = Math.round(value);
        }
      }
      await workshop.closePages();
    }
  }
  await workshop.stop();
  return figures;
}
