/** Long lists hold the same button again and again. */
const MOST_PRESSES = 20;

/** Around the middle of a thing on the map lie its handles, some forty points away. */
const HANDLES = [0, 1, 2, 3, 4, 5, 6, 7].map((eighth) => {
  const angle = (eighth * Math.PI) / 4;
  return { right: 40 * Math.cos(angle), down: 40 * Math.sin(angle) };
});

/** Where the joystick's knob is in its view, when the page has one. */
const KNOB = { x: 132, y: 132 };

/** With another record a page is the same, but not with another type: that is one sign. */
const kindOf = (address) => address.replace(/=[^&]{2,}/g, '=');

const isField = ({ name }) => name.includes('TextInput');
const isButton = ({ instance, props }) =>
  Boolean(instance.stateNode?.canonical?.currentProps.onClick) &&
  !props.accessibilityState?.disabled;

/**
 * Opens one address after another, touches, fills in and presses all that is there, and follows to where
 * that leads: so the pages get the records that they need.
 */
export async function walk({
  app,
  home,
  addresses,
  storage,
  clock,
  views,
  network,
  fingers,
  tell,
  tellApp,
}) {
  const explored = new Set();
  const pressed = new Set();
  const filled = new Set();
  let presses = 0;
  /** Gone when the app has signed out. */
  const secrets = Object.keys(storage.secure);

  const isOver = () => views.all().length === 0 || secrets.some((key) => !storage.secure[key]);

  const labelOf = (view) =>
    view.props.accessibilityLabel ??
    views
      .reachable([view])
      .flatMap(({ props }) => props.text ?? [])
      .join(' ');

  /** The window on top, if there is one; otherwise the last screen, and what lies over all screens. */
  function inFront() {
    const all = views.reachable();
    const window = all.findLast(
      ({ name, props }) => props.accessibilityViewIsModal || name.endsWith('ModalHostView'),
    );
    if (window) return { window, reachable: views.reachable([window]) };
    const screens = all.filter(({ name }) => name === 'RNSScreen');
    const covered = new Set(views.reachable(screens));
    const last = views.reachable(screens.slice(-1));
    return { reachable: [...last, ...all.filter((view) => !covered.has(view))] };
  }

  /** Each time at another place: a second press of one spot means the button that lay there at first. */
  async function press(button) {
    presses += 1;
    const touch = {
      identifier: 0,
      pageX: 100 * (presses % 4),
      pageY: 100 * (presses % 8),
      timestamp: clock.now,
    };
    views.tell(button, 'topTouchStart', { ...touch, touches: [touch], changedTouches: [touch] });
    views.tell(button, 'topTouchEnd', { ...touch, touches: [], changedTouches: [touch] });
    await clock.pass(200);
    await network.ask({ isReportDue: true });
    await clock.pass(200);
  }

  /** Some pages first hear which robot there is, and then load. */
  async function settle() {
    for (let i = 0; i < 2; i++) {
      await clock.pass(300);
      await network.ask({ isReportDue: true });
    }
    await clock.pass(300);
  }

  async function goHome() {
    for (let i = 0; i < 9 && app.address.pathname !== home; i++) {
      if (app.router.canGoBack()) app.router.back();
      else app.router.navigate(home);
      await clock.pass(300);
      // An editor asks first: the last button leaves it.
      const { window, reachable } = inFront();
      const button = window && reachable.findLast(isButton);
      if (button) await press(button);
    }
  }

  async function open(address) {
    await goHome();
    tell({ visiting: address.split('?')[0] });
    if (address !== home) app.router.push(address);
    await settle();
  }

  async function touch(places = app.placesOnMap()) {
    const { reachable } = inFront();
    fingers.scroll(reachable);
    const gestures = fingers.gesturesOn(reachable);
    if (gestures.length === 0) return;
    fingers.move(gestures, { ...KNOB, right: 10, down: -60 });
    for (const { x, y } of [{ x: 150, y: 300 }, ...places]) {
      fingers.move(gestures, { x, y });
      await clock.pass(50);
      for (const { right, down } of [{ right: 0, down: 0 }, ...HANDLES]) {
        fingers.move(gestures, { x: x + right, y: y + down, right: 9, down: 6 });
      }
      fingers.move(gestures, { x, y, right: 40, down: 30 }, { x: x - 50, y, right: -30, down: 60 });
      await clock.pass(50);
    }
  }

  async function fillIn() {
    for (const field of inFront().reachable.filter(isField)) {
      if (filled.has(field.tag)) continue;
      filled.add(field.tag);
      views.tell(field, 'topChange', { text: '7', eventCount: 1 });
      await clock.pass(20);
    }
  }

  /** The page in front, with the record that it has been opened with. */
  async function explore() {
    const { pathname, pathnameWithParams: address } = app.address;
    const kind = kindOf(address);
    // Entries of a list often differ in their numbers alone.
    const keyOf = (button) => `${kind} ${labelOf(button)}`.replace(/\d/g, '');
    /** Buttons that have been there: fingers and other buttons change a page. */
    const waiting = new Set();

    /** Of a form the last one, of a page the second: the first one leads back. */
    async function nextButton() {
      await fillIn();
      const { window, reachable } = inFront();
      const buttons = reachable.filter(isButton);
      const fresh = buttons.filter((button) => !pressed.has(keyOf(button)));
      for (const button of fresh) waiting.add(keyOf(button));
      if (!window) return fresh[1] ?? fresh[0];
      // The first button of a window closes it; the first answer to a question changes nothing.
      return (reachable.some(isField) ? fresh.at(-1) : fresh[0]) ?? buttons[0];
    }

    explored.add(pathname).add(kind);
    tell({ visiting: pathname });
    await touch();
    for (let presses = 0; presses < MOST_PRESSES; presses++) {
      let button = await nextButton();
      if (!button && waiting.size > 0) {
        waiting.clear();
        await open(address);
        button = await nextButton();
      }
      if (!button || isOver()) return;
      waiting.delete(keyOf(button));
      pressed.add(keyOf(button));
      await press(button);
      const next = app.address;
      // It may have begun a drawing, or a change of what is selected.
      if (next.pathname === pathname) await touch(app.placesOnMap().slice(0, 2));
      else {
        await settle();
        const isNew = !explored.has(kindOf(next.pathnameWithParams));
        if (isNew && addresses.includes(next.pathname)) await explore();
        if (waiting.size === 0) return;
        if (app.router.canGoBack()) app.router.back();
        await clock.pass(300);
        if (app.address.pathnameWithParams !== address) await open(address);
      }
    }
  }

  /** Meanwhile connections die without a sign. */
  async function sleep() {
    const before = network.connections;
    tellApp('appStateDidChange', { app_state: 'background' });
    await network.ask({ isAsleep: true });
    tellApp('appStateDidChange', { app_state: 'active' });
    await clock.pass(30_000);
    if (network.connections > before) return;
    tell({ fault: { harm: 'after a sleep', message: 'no new connection for live data in 30 s' } });
  }

  await open(home);
  await sleep();
  for (const address of addresses) {
    if (explored.has(address)) continue;
    explored.add(address);
    await open(address);
    await explore();
    if (isOver()) return;
  }
}
