/*
 * Reads the rendered tree as a user would see it and reports the topmost layer: an alert with
 * buttons, else an open sheet with buttons, else the page. The walk sorts parts into buttons,
 * alerts, sheets and a joystick, and each layer is then walked again from its own root. Buttons
 * get an invented rectangle, remembered by their view, so that the app's own measuring agrees with
 * what the caller is given. The page's buttons are given even when something covers them.
 */
import { screen } from '@testing-library/react-native';
import { Component } from 'react';
import type { ReactTestInstance as Part } from 'react-test-renderer';
import { textOf } from '@/jest/open-app';

/* What the user sees: the buttons of what lies on top, each with its place on a phone of 390 x 844. */

interface Rect {
  x: number;
  y: number;
  width: number;
  height: number;
}
export interface Button {
  part: Part;
  label: string;
  isGrey: boolean;
  isOn: boolean;
  rect: Rect;
}
export interface Look {
  layer: 'alert' | 'sheet' | 'page';
  /** Of the alert. */
  text: string;
  buttons: Button[];
  /** Of the page, whatever lies over it. */
  page: Button[];
  joystick?: Part;
  /** Whether the page is the robot's live screen. */
  isLive: boolean;
}

const ROLES = ['button', 'switch', 'tab', 'radio', 'checkbox', 'link'];
export const TASK_BUTTONS = [
  'Charging point',
  'Pause task',
  'Continue task',
  'Terminate task',
  'Return to Charge',
];
export const GEARS = ['Standard', 'Power'];
/** What leads to the live screen has a name of its own in each mode, which changes with the robot's state. */
export const ROBOT = 'the robot';

function nameOf(part: Part) {
  const { accessibilityLabel, 'aria-label': aria } = part.props;
  const label: string = accessibilityLabel ?? aria ?? textOf(part);
  return /^(Task details$|Lobby robot.*(Online|Offline|--))/.test(label) ? ROBOT : label;
}

const at = (x: number, y: number, width: number, height: number): Rect => ({ x, y, width, height });
const FIXED: Record<string, Rect> = {
  Back: at(4, 50, 44, 44),
  More: at(350, 56, 28, 28),
  Warning: at(318, 56, 28, 28),
  'Follow the robot': at(334, 400, 44, 44),
  'Remote control': at(334, 454, 44, 44),
  'Cleaning mode': at(334, 508, 44, 44),
};

/** Where things lie, as pictures of the screens show it. */
function placeOf(label: string, i: number, layer: Look['layer'], all: string[]) {
  // The buttons share a row of 310 from x = 40: two of them are 155 wide, at 40 and 195.
  if (layer === 'alert') return at(40 + (i * 310) / all.length, 470, 310 / all.length, 44);
  if (layer === 'sheet') {
    if (label === 'Back') return at(0, 0, 390, 520);
    // Four to a row: the sixth button (i = 5) lies at x = 115, y = 655.
    return at(30 + (i % 4) * 85, 560 + 95 * Math.floor(i / 4), 75, 85);
  }
  const bar = all.filter((name) => TASK_BUTTONS.includes(name));
  const width = 340 / bar.length;
  if (bar.includes(label)) return at(25 + bar.indexOf(label) * width, 760, width, 56);
  // Places repeat after ten, so the eleventh button lies on the first one.
  return FIXED[label] ?? at(16, 110 + (i % 10) * 62, 300, 56);
}

/** By the view that stands for a button: the app asks it where it lies. */
const rects = new WeakMap<object, Rect>();
Object.assign(Component.prototype, {
  getBoundingClientRect() {
    // A view that was never listed as a button lies off the screen.
    return rects.get(this) ?? at(-500, -500, 1, 1);
  },
});

function read(layer: Look['layer'], parts: Part[]): Button[] {
  const labels = parts.map(nameOf);
  return parts.map((part, i) => {
    const label = labels[i]!;
    const { accessibilityState: state = {}, disabled } = part.props;
    const rect = placeOf(label, i, layer, labels);
    let view = part;
    // Climbs to the nearest class component, since only its instance inherits the patched method.
    // Two buttons below the same one would share the rectangle set last.
    while (!view.instance || typeof view.type === 'string') view = view.parent!;
    rects.set(view.instance, rect);
    return { part, label, isGrey: !!(state.disabled || disabled), isOn: !!state.selected, rect };
  });
}

interface Found {
  buttons: Part[];
  alerts: Part[];
  sheets: Part[];
  joystick?: Part;
}

function search({ children }: Part, found: Found = { buttons: [], alerts: [], sheets: [] }) {
  for (const part of children) {
    if (typeof part === 'string') continue;
    const { props } = part;
    const type = typeof part.type === 'string' ? (part.type as string) : '';
    const role = props.accessibilityRole ?? props.role;
    if (type === 'RNSScreenStack') {
      // Only the last screen of a stack is walked. Without `deep: false` the screens of a nested
      // stack would count too, and the last could be one of those.
      const screens = part.findAll((one) => `${one.type}` === 'RNSScreen', { deep: false });
      if (screens.length > 0) search(screens.at(-1)!, found);
    } else if (type === 'Modal') {
      // What is inside a sheet is not walked here, which keeps its buttons out of the page's.
      if (props.visible !== false) found.sheets.push(part);
    } else if (type && role === 'alert') found.alerts.push(part);
    else if (type && ROLES.includes(role)) found.buttons.push(part);
    else if (type !== 'RNSScreen' || props.activityState !== 0) {
      if (type && props.accessibilityLabel === 'Joystick') found.joystick = part;
      search(part, found);
    }
  }
  return found;
}

export function look(): Look {
  const { buttons, alerts, sheets, joystick } = search(screen.UNSAFE_root);
  const page = read('page', buttons);
  const isLive = page.some(
    ({ label }) => label === 'Cleaning mode' || label === 'Follow the robot',
  );
  const base = { page, joystick, isLive, text: '' };
  const sheet = sheets.length > 0 ? search(sheets.at(-1)!) : undefined;
  // The last alert comes first, and the page's come before the sheet's. One without buttons, such
  // as a mere message, is passed over.
  for (const alert of [...alerts.reverse(), ...(sheet?.alerts ?? [])]) {
    const inside = search(alert).buttons;
    if (inside.length > 0) {
      return { ...base, layer: 'alert', text: textOf(alert), buttons: read('alert', inside) };
    }
  }
  if (sheet?.buttons.length) {
    return { ...base, layer: 'sheet', buttons: read('sheet', sheet.buttons) };
  }
  return { ...base, layer: 'page', buttons: page };
}
