import { type Arrival, net, open } from './net';
import { Broken } from './play';
import { GEARS, type Look, look, TASK_BUTTONS } from './see';
import { ME, type World } from './world';

/* Watches over the rules that stand at the head of sim.test.tsx. */

// biome-ignore lint/suspicious/noExplicitAny: frames and clocks
type Any = any;
declare const simClock: Any;

/** By a user's finger. */
export interface Press {
  at: number;
  label: string;
  /** For how many ms he could read the button there. */
  read: number;
  selected: boolean;
  /** He goes on pressing the spot. */
  isAgain: boolean;
  layer: Look['layer'];
  text: string;
}

type Kind =
  | 'pause'
  | 'end'
  | 'continue'
  | 'charge'
  | 'start'
  | 'remote on'
  | 'remote off'
  | 'gear on'
  | 'gear off'
  | 'joystick'
  | 'joystick stop';
const MOTION: Kind[] = ['continue', 'charge', 'start', 'gear on', 'joystick'];
const STOPS: Kind[] = ['pause', 'end', 'gear off', 'remote off', 'joystick stop'];
const ACTION: Kind[] = ['continue', 'pause', 'end', 'charge'];

/** What a request or frame tells a robot. */
function kindOf({ side, method, path, fields }: Arrival): Kind | undefined {
  if (method === 'FRAME') {
    if (fields.speed === undefined) return;
    return fields.speed || fields.angle ? 'joystick' : 'joystick stop';
  }
  const isOn = Number(fields.type) === 1;
  if (side === 'fleet') {
    if (path === '/device/taskaction') return ACTION[Number(fields.type)];
    if (path === '/device/switchnavmode') return isOn ? 'remote on' : 'remote off';
    if (path === '/device/cleanmode/curupdate')
      return String(fields.status) === '1' ? 'gear on' : 'gear off';
    if (path === '/clean/default/start' || path === '/task/planIssued') return 'start';
    return;
  }
  if (path === '/task/action') return ACTION[Number(fields.type)];
  if (path === '/task/quit') return 'end';
  if (path === '/robot/navigation') return isOn ? 'remote on' : 'remote off';
  if (path === '/robot/param' && method === 'POST') return 'gear on';
  if (path === '/robot/closeCleanDevice') return 'gear off';
  if (path === '/task/defaultTask' || path === '/task/planIssued') return 'start';
}

/** Whether the press asks for that. */
function asksFor({ label, selected, layer, text }: Press): Kind | undefined {
  if (layer === 'alert') {
    if (label !== 'Confirm') return;
    if (/^Terminate task/.test(text)) return 'end';
    if (/^Return to Charge/.test(text)) return 'charge';
    if (/end|stop/i.test(text) && /task/i.test(text) && !/Start|start the task|anyway/.test(text))
      return 'end';
    return 'start';
  }
  if (layer === 'sheet') return GEARS.test(label) ? (selected ? 'gear off' : 'gear on') : undefined;
  if (label === 'Pause task') return 'pause';
  if (label === 'Continue task') return 'continue';
  if (label === 'Return to Charge') return 'charge';
  if (label === 'Remote control') return selected ? 'remote off' : 'remote on';
  if (/^Start /.test(label)) return 'start';
}

/** So long a command may follow its press: the app asks first whose the robot is, or what else is to be asked. */
const FOLLOWS = 25_000;
/** Who presses on and on reads later than who presses once, in ms. */
const READ = 400;
const REACTS = 300;

export function createRules(
  world: World,
  mode: 'fleet' | 'robot',
  log: (line: string) => void,
  /** Known already: the run goes on. */
  isKnown: (broken: Broken) => boolean,
) {
  const presses: Press[] = [];
  const commands: (Arrival & { kind: Kind })[] = [];
  const checks = new Set<() => void>();
  let broken: Broken | undefined;
  let isOver = false;
  const fail = (rule: string, cause: string, detail = '') => {
    if (broken || isOver) return;
    const found = new Broken(rule, cause, `${detail} at ${(simClock.now() - begin) / 1000} s`);
    if (isKnown(found)) log(`    known: ${found.message}`);
    else broken = found;
  };
  const begin = simClock.now();
  let seen: Look | undefined;
  /** Since when each button has been where it is. */
  let since = new Map<string, number>();
  let finger: { down: boolean; at: number } = { down: false, at: 0 };
  /** The newest word of the robot that reached the phone. */
  let told:
    | { state: number; hasTask: boolean; at: number; works: boolean; since: number }
    | undefined;
  let awakeSince = simClock.now();
  let isAway = false;
  let leftAt: number | undefined;
  let fineSince = simClock.now();
  /** Since when the robot has its task. */
  let workSince = 0;
  /** Since when it drives by itself. */
  let drivesSince = 0;
  let didDrive = world.robot().state === 2;
  let hadTask = world.robot().taskSeconds !== undefined;
  let coveredSince: number | undefined;
  let stuckSince: number | undefined;
  let greySince: number | undefined;
  const keyOf = (b: { label: string; rect: { x: number; y: number } }) =>
    `${b.label}@${Math.round(b.rect.x)}`;

  function hear(record: Any, state: Any) {
    if (state === undefined && record.haveTaskRunning === undefined) return;
    const code = Number(state);
    const hasTask = record.haveTaskRunning === true;
    const works = code === 2 || code === 3 || (hasTask && code > 11);
    const isSame = told?.works === works && told.state === code;
    told = {
      state: code,
      hasTask,
      works,
      at: simClock.now(),
      since: isSame ? told!.since : simClock.now(),
    };
  }
  /** The phone hears that the robot is somebody else's. */
  let lostAt = -1;
  const lose = () => {
    told = undefined;
    lostAt = simClock.now();
  };
  const onFrame = ({ frame }: Any) => {
    if (mode === 'fleet' && frame.type === 'devicestatus' && frame.data?.id === '101')
      hear(frame.data, frame.data.robotStatus);
    if (mode === 'robot' && frame.type === 'ROBOT') hear(frame.content, frame.content.robotState);
    if (frame.type === 'has_use_device') lose();
  };
  const onAnswer = ({ path, text }: Any) => {
    if (mode !== 'fleet' || path !== '/device/usestatus') return;
    const { data } = JSON.parse(text);
    if (data?.id === '101') hear(data, data.robotStatus);
    else lose();
  };

  const pressOf = (kind: Kind, sentAt: number) =>
    presses.findLast((press) => press.at <= sentAt && asksFor(press) === kind);
  const idOf = ({ fields }: Arrival) =>
    String(fields.id ?? fields.robotid ?? fields.toRobotId ?? '');

  const onArrival = (arrival: Arrival) => {
    const kind = kindOf(arrival);
    if (!kind) return;
    const { sentAt, at } = arrival;
    const robot = world.robot();
    log(
      `    ${((at - begin) / 1000).toFixed(1)} s: the robot is told "${kind}"${arrival.fields.speed ? ` ${arrival.fields.speed}` : ''} (sent ${at - sentAt} ms before; state ${robot.state}, task ${robot.taskSeconds !== undefined})`,
    );
    const own = { ...arrival, kind };
    commands.push(own);
    const press = pressOf(kind, sentAt);
    const isPressed = press !== undefined && sentAt - press.at < FOLLOWS;
    const isMine = mode === 'robot' || robot.userOpenid === ME;
    const id = idOf(arrival);

    if (kind === 'joystick') {
      if (!finger.down && sentAt - finger.at > 50)
        fail('2', 'the joystick drives on after it was let go');
    } else if (MOTION.includes(kind)) {
      if (!isPressed) fail('2', `"${kind}" without a press`);
      else if (press.read < (press.isAgain ? READ : REACTS))
        fail(
          '2',
          `"${kind}" by a ${press.isAgain ? 'further' : 'first'} press on a button that has just come`,
          `${press.read} ms before`,
        );
      else {
        const stop = presses.findLast((other) => {
          const asked = asksFor(other);
          return (
            other.at > press.at &&
            (kind === 'gear on' ? asked === 'gear off' : asked === 'pause' || asked === 'end')
          );
        });
        // What is on its last third of the way can't be called back.
        if (stop && at - stop.at > net.weather.up / 3 + 200) {
          const ends = kind === 'gear on' ? ['gear off'] : ['pause', 'end'];
          simClock.setTimeout(
            () => {
              const last = commands.findLast((one) => one.kind === kind || ends.includes(one.kind));
              if (last === own)
                fail('2', `"${kind}" ${stop.at < sentAt ? 'sent' : 'arrives'} after a later stop`);
            },
            Math.max(2000, stop.at + 2 * net.weather.up + 4000 - at),
          );
        }
      }
    }
    const now = simClock.now();
    const ownStart = commands.findLast(
      (one) => one.kind === 'start' && !!pressOf('start', one.sentAt),
    );
    if (!isPressed && !['joystick', 'joystick stop', 'remote on'].includes(kind)) {
      const works =
        robot.taskSeconds !== undefined &&
        (robot.state === 2 || robot.state === 3 || robot.state > 11);
      // Between two reports of the robot nobody can know of a start, but who has made it.
      const news = now - fineSince < 5000 ? 30_000 : 3000 + net.weather.down;
      const isNews =
        (hadTask ? workSince : now) > sentAt - news && !(ownStart && now - ownStart.at < 60_000);
      if (kind === 'gear off' && works && !isNews) fail('3', 'a running task loses its brush');
      if ((kind === 'pause' || kind === 'end') && robot.taskSeconds !== undefined)
        fail('3', `a task hears "${kind}"`);
      const isAsked = presses.some(
        ({ label, layer, text, at }) =>
          layer === 'alert' &&
          label === 'Confirm' &&
          /remote control|by hand|joystick|driving/i.test(text) &&
          sentAt - at < FOLLOWS,
      );
      if (kind === 'remote off' && world.hands.remote === 'other' && !isAsked) {
        const start = pressOf('start', sentAt);
        const isStart = start && sentAt - start.at < 3000;
        fail(
          '3',
          `somebody else's drive ends ${isStart ? 'with a start' : isAway ? 'with a lock' : 'with leaving'}`,
        );
      }
      if (kind === 'gear off' && world.hands.gear === 'other')
        fail('3', "somebody else's brush ends");
    }
    if (mode === 'fleet') {
      if (id && id !== '101' && id !== 'undefined') fail('6', `"${kind}" goes to robot ${id}`);
      const takenAt = world.hands.takenAt ?? at;
      // Where neither a frame nor a gap tells, the app can't know at once.
      const couldKnow = sentAt - takenAt > 60_000 || (lostAt > takenAt && sentAt - lostAt > 500);
      if (!isMine && MOTION.includes(kind) && couldKnow)
        fail('6', `"${kind}" reaches a colleague's robot`);
      const begun =
        kind === 'remote off' ? 'remote on' : kind === 'gear off' ? 'gear on' : undefined;
      const endsOwn = commands.some((one) => one.kind === begun);
      if (
        !isMine &&
        !isPressed &&
        !endsOwn &&
        STOPS.includes(kind) &&
        kind !== 'joystick stop' &&
        couldKnow
      )
        fail('6', `"${kind}" reaches a colleague's robot unpressed`);
    }
  };
  const onDone = (arrival: Arrival) => {
    const kind = kindOf(arrival);
    if (arrival.code !== 200 || !kind) return;
    const { hands } = world;
    if (kind === 'remote on') hands.remote = world.robot().steering ? 'me' : undefined;
    if (kind === 'remote off') hands.remote = undefined;
    if (kind === 'gear on') hands.gear = world.robot().taskSeconds === undefined ? 'me' : undefined;
    if (kind === 'gear off' || kind === 'start') hands.gear = undefined;
  };

  /** When a request that leaves now and is left alone would arrive; never without a network. */
  async function lonelyRequest() {
    let due = simClock.now() + net.weather.up;
    let hung = false;
    while (simClock.now() < due || hung || net.weather.http === 'hang') {
      const { http, up } = net.weather;
      if (http === 'dead') return;
      if (hung && http !== 'hang') due = simClock.now() + up;
      hung = http === 'hang';
      await new Promise((go) => simClock.setTimeout(go, 50));
    }
    return net.weather.http === 'dead' ? undefined : simClock.now();
  }

  const airOf = () => {
    const { http, up, isStuck, isSlowServer } = net.weather;
    if (http === 'deaf') return 'while no request is answered';
    if (isStuck) return 'after a gap in the network';
    if (isSlowServer) return 'while answers are slow';
    return up > 1500 ? 'on a slow line' : 'on a good line';
  };

  async function expectStop(kind: Kind) {
    const pressedAt = simClock.now();
    const air = airOf();
    const firstOfRow =
      presses.findLast(
        (press, i) => asksFor(press) === kind && !(i > 0 && asksFor(presses[i - 1]!) === kind),
      )?.at ?? pressedAt;
    const there = await lonelyRequest();
    if (there === undefined || net.stuckAt > pressedAt) return;
    // After 20 s the user reads that it has failed.
    if (there - pressedAt > 18_000) return;
    await new Promise((go) => simClock.setTimeout(go, 1500));
    if (isOver || isAway || awakeSince > pressedAt) return;
    const hasTold = () =>
      commands.some(
        (command) =>
          command.at >=
            (firstOfRow === pressedAt
              ? pressedAt - 100
              : Math.max(firstOfRow - 100, net.missedAt + 1, drivesSince)) &&
          (command.kind === kind || (kind === 'pause' && command.kind === 'end')),
      );
    const isTold = hasTold();
    // Whoever presses again after an answer waits for the robot's report first.
    if (!isTold && firstOfRow < pressedAt) await new Promise((go) => simClock.setTimeout(go, 3000));
    const isMeant = !presses.some(
      (press) => press.at > pressedAt && MOTION.includes(asksFor(press) as Kind),
    );
    const robot = world.robot();
    const isDue = kind === 'gear off' ? !!robot.gear : robot.state === 2;
    if (!hasTold() && isMeant && isDue && (mode === 'robot' || robot.userOpenid === ME)) {
      fail(
        '1',
        `"${kind}" doesn't arrive ${air}`,
        `pressed ${((pressedAt - begin) / 1000).toFixed(1)} s, ${simClock.now() - pressedAt} ms ago, way ${net.weather.up} ms, open: ${[...open].join(', ')}`,
      );
    }
  }

  /** Every 100 ms. */
  function watch(isChanged: boolean) {
    const now = simClock.now();
    if (isChanged || !seen) {
      seen = look();
      const former = since;
      since = new Map(seen.buttons.map((b) => [keyOf(b), former.get(keyOf(b)) ?? now]));
    }
    const { weather } = net;
    const isFine =
      weather.http === 'ok' && weather.ws === 'ok' && weather.up < 1500 && weather.down < 1500;
    if (!isFine || isAway) fineSince = now;
    const robot = world.robot();
    const hasTask = robot.taskSeconds !== undefined;
    if (hasTask !== hadTask) workSince = now;
    hadTask = hasTask;
    if (robot.state === 2 && !didDrive) drivesSince = now - 100;
    didDrive = robot.state === 2;

    // 5
    const stop = seen.page.find(
      ({ label, disabled }) => /^(Pause|Terminate) task$/.test(label) && !disabled,
    );
    const knows = told?.works && now - told.since > 2000 && now - awakeSince > 2000;
    if (seen.layer !== 'alert') coveredSince = undefined;
    else coveredSince ??= now;
    // A question that he has asked for himself may stay.
    const isCovered =
      coveredSince !== undefined &&
      !presses.some(({ at }) => at <= coveredSince! && coveredSince! - at < FOLLOWS);
    // One that took a task under remote control stands until that ends; without a network no stop helps.
    const stands = (!!robot.steering && !!seen.joystick) || ['hang', 'dead'].includes(weather.http);
    if (seen.isLive && knows && !isAway && !stands && (!stop || isCovered)) {
      stuckSince ??= now;
      if (now - stuckSince! > (isCovered ? 2000 : 5000)) {
        const why = isCovered
          ? 'an alert covers it'
          : seen.joystick
            ? 'the joystick stands there'
            : `there is ${seen.page.filter(({ label }) => TASK_BUTTONS.includes(label)).map(({ label }) => label)}`;
        fail(
          '5',
          `no stop for a robot that works; ${why}`,
          `told state ${told!.state} ${now - told!.since} ms ago`,
        );
      }
    } else stuckSince = undefined;

    // 1
    const gears =
      seen.layer === 'sheet' ? seen.buttons.filter(({ label }) => GEARS.test(label)) : [];
    const isStuck = gears.length > 0 && gears.every(({ disabled }) => disabled) && !!robot.gear;
    greySince =
      isStuck && !isAway && ['ok', 'deaf'].includes(weather.http) ? (greySince ?? now) : undefined;
    if (greySince !== undefined && now - greySince > 8000 + 2 * weather.up)
      fail('1', 'a brush turns, and all gears are grey');

    // 4
    if (!seen.isLive || isAway) leftAt ??= now;
    else leftAt = undefined;
    if (leftAt !== undefined && mode === 'fleet' ? robot.userOpenid === ME : true) {
      const isDue = !isAway && leftAt !== undefined && now - Math.max(leftAt, fineSince) > 40_000;
      if (isDue && world.hands.remote === 'me' && robot.steering && robot.state !== 0)
        fail('4', 'remote control stays on');
      if (
        isDue &&
        world.hands.gear === 'me' &&
        robot.gear &&
        robot.taskSeconds === undefined &&
        robot.state !== 0 &&
        robot.state !== 10
      )
        fail('4', 'a brush turns on');
    }
  }

  const on = { frame: onFrame, answer: onAnswer, arrives: onArrival, arrived: onDone };
  for (const [name, listener] of Object.entries(on)) net.events.on(name, listener);

  return {
    get broken() {
      return broken;
    },
    fail,
    watch,
    see: () => seen,
    readFor: (button: { label: string; rect: { x: number; y: number } }) =>
      simClock.now() - (since.get(keyOf(button)) ?? simClock.now()),
    press(press: Press) {
      presses.push(press);
      const kind = asksFor(press);
      // One that can be pressed isn't grey, however short.
      if (kind?.startsWith('gear')) greySince = undefined;
      if (kind === 'pause' || kind === 'end' || kind === 'gear off') void expectStop(kind);
    },
    finger(down: boolean) {
      finger = { down, at: simClock.now() };
      if (!down) {
        simClock.setTimeout(() => {
          if (finger.down || simClock.now() - finger.at < 2500) return;
          const last = commands.findLast(({ kind }) => kind.startsWith('joystick'));
          const moves = world.robot().steering?.speed || world.robot().steering?.angle;
          if (
            last?.kind === 'joystick' &&
            moves &&
            world.robot().state === 8 &&
            world.hands.remote === 'me'
          )
            fail('1', 'the robot drives on after the joystick was let go');
        }, 2500 + net.weather.up);
      }
    },
    away(away: boolean) {
      isAway = away;
      const now = simClock.now();
      if (away) {
        const { remote, gear } = world.hands;
        const isFine = now - fineSince > 5000;
        if (isFine && seen?.isLive) {
          simClock.setTimeout(() => {
            const robot = world.robot();
            if (!isAway || isOver || (mode === 'fleet' && robot.userOpenid !== ME)) return;
            if (
              remote === 'me' &&
              world.hands.remote === 'me' &&
              robot.steering &&
              robot.state !== 0
            )
              fail('4', 'remote control stays on behind a lock');
            if (
              gear === 'me' &&
              world.hands.gear === 'me' &&
              robot.gear &&
              robot.taskSeconds === undefined &&
              robot.state !== 0 &&
              robot.state !== 10
            )
              fail('4', 'a brush turns on behind a lock');
          }, 4500);
        }
      } else awakeSince = now;
    },
    restarted() {
      // A new app can't know it.
      world.hands.remote = world.hands.gear = undefined;
      awakeSince = simClock.now();
      told = undefined;
    },
    /** 7, after a quiet minute. */
    compare() {
      if (!seen) return;
      const robot = world.robot();
      const labels = seen.page.map(({ label }) => label);
      const isMine = mode === 'robot' || robot.userOpenid === ME;
      if (!seen.isLive) return;
      if (!isMine) return fail('7', "the live screen shows a colleague's robot");
      const { state, taskSeconds } = robot;
      const due =
        state === 2 || (state > 11 && taskSeconds !== undefined)
          ? 'Pause task'
          : state === 3
            ? 'Terminate task'
            : state === 4
              ? 'Continue task'
              : state === 9
                ? 'Charging point'
                : state === 8 || robot.steering
                  ? undefined
                  : state === 0
                    ? undefined
                    : 'Return to Charge';
      const bar = labels.filter((label) => TASK_BUTTONS.includes(label));
      if (state === 8 && !seen.joystick)
        fail('7', 'remote control is on, and there is no joystick', `bar ${bar}`);
      if (due && !robot.steering && seen.joystick)
        fail('7', 'a joystick for a robot that is not in remote control', `state ${state}`);
      if (due && !robot.steering && !bar.includes(due))
        fail('7', `state ${state} without "${due}"`, `bar ${bar}`);
    },
    end() {
      isOver = true;
      checks.clear();
      for (const [name, listener] of Object.entries(on)) net.events.off(name, listener);
    },
  };
}
export type Rules = ReturnType<typeof createRules>;
