import { screen } from '@testing-library/react-native';

/* What the user sees: the buttons of what lies on top, each with its place on a phone of 390 x 844. */

// biome-ignore lint/suspicious/noExplicitAny: a drawn element
type Node = any;
export interface Rect {
  x: number;
  y: number;
  width: number;
  height: number;
}
export interface Button {
  node: Node;
  label: string;
  disabled: boolean;
  selected: boolean;
  rect: Rect;
}
export interface Look {
  layer: 'alert' | 'sheet' | 'page';
  title: string;
  /** Of the alert. */
  text: string;
  buttons: Button[];
  /** Of the page, whatever lies over it. */
  page: Button[];
  joystick?: Node;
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
export const GEARS =
  /^(Standard|Power|Power saving|Silent|Strong|Quiet|Eco|Low|High|Heavy|Light|Medium|Soft)$/i;

const textOf = (node: Node): string => {
  const read = (part: Node): string =>
    typeof part === 'string' ? part : part.children.map(read).join(' ');
  return read(node)
    .replace(/\p{Co}|\p{Cf}/gu, '')
    .replace(/\s+/g, ' ')
    .trim();
};

/** What changes by itself in a label is left out, so that a trace finds the button again. */
const nameOf = (node: Node) => {
  const { accessibilityLabel, 'aria-label': aria } = node.props;
  const label = (accessibilityLabel ?? aria ?? textOf(node)) as string;
  return /(Online|Offline|--)/.test(label) && /robot/i.test(label)
    ? `card: ${/^\S+ robot/.exec(label)?.[0]}`
    : label;
};

const at = (x: number, y: number, width: number, height: number): Rect => ({ x, y, width, height });

/** Where things lie, as pictures of the screens show it. */
function place(label: string, i: number, layer: Look['layer'], all: string[]): Rect {
  if (layer === 'alert') {
    const n = all.indexOf(label);
    return all.length === 1 ? at(40, 470, 310, 44) : at(40 + n * 160, 470, 150, 44);
  }
  if (layer === 'sheet')
    return label === 'Back'
      ? at(0, 0, 390, 520)
      : at(30 + (i % 4) * 85, 560 + 95 * Math.floor(i / 4), 75, 85);
  const bar = all.filter((name) => TASK_BUTTONS.includes(name));
  const n = bar.indexOf(label);
  if (n >= 0)
    return bar.length === 1
      ? at(121, 760, 148, 56)
      : at(25 + (n * 340) / bar.length, 760, 340 / bar.length, 56);
  const fixed: Record<string, Rect> = {
    Back: at(4, 50, 44, 44),
    More: at(350, 56, 28, 28),
    Warning: at(318, 56, 28, 28),
    'Follow the robot': at(334, 400, 44, 44),
    'Remote control': at(334, 454, 44, 44),
    'Cleaning mode': at(334, 508, 44, 44),
  };
  return fixed[label] ?? at(16, 110 + (i % 10) * 62, 300, 56);
}

/** By the view that stands for a button: the app asks where it lies. */
const rects = new WeakMap<object, Rect>();
export const rectOf = (view: object) => rects.get(view) ?? at(-500, -500, 1, 1);

interface Found {
  nodes: Node[];
  alerts: Node[];
  sheets: Node[];
  joystick?: Node;
}

function walk(node: Node, found: Found): void {
  if (typeof node === 'string') return;
  const { type, props } = node;
  if (type === 'RNSScreenStack') {
    const screens: Node[] = [];
    const find = (part: Node) => {
      if (typeof part === 'string') return;
      if (part.type === 'RNSScreen') screens.push(part);
      else part.children.forEach(find);
    };
    node.children.forEach(find);
    if (screens.length) walk(screens.at(-1), found);
    return;
  }
  if (typeof type === 'string') {
    if (type === 'RNSScreen' && props.activityState === 0) return;
    if (type === 'Modal') {
      if (props.visible !== false) found.sheets.push(node);
      return;
    }
    if (props.accessibilityRole === 'alert' || props.role === 'alert') {
      found.alerts.push(node);
      return;
    }
    if (props.accessibilityLabel === 'Joystick') found.joystick = node;
    if (ROLES.includes(props.accessibilityRole ?? props.role)) {
      found.nodes.push(node);
      return;
    }
  }
  for (const child of node.children) walk(child, found);
}

const read = (nodes: Node[], layer: Look['layer']): Button[] => {
  const labels = nodes.map(nameOf);
  return nodes.map((node, i) => {
    const label = labels[i]!;
    const { accessibilityState: state = {}, disabled } = node.props;
    const rect = place(label, i, layer, labels);
    for (let part = node; part && part !== screen.UNSAFE_root; part = part.parent) {
      if (part.instance && typeof part.type !== 'string') {
        rects.set(part.instance, rect);
        break;
      }
    }
    return {
      node,
      label,
      disabled: !!(state.disabled || disabled),
      selected: !!state.selected,
      rect,
    };
  });
};

export function look(): Look {
  const found: Found = { nodes: [], alerts: [], sheets: [] };
  walk(screen.UNSAFE_root, found);
  const page = read(found.nodes, 'page');
  const isLive = page.some(
    ({ label }) => label === 'Cleaning mode' || label === 'Follow the robot',
  );
  const base = { page, joystick: found.joystick, isLive, text: '', title: '' };
  for (const alert of found.alerts.reverse()) {
    const inside: Found = { nodes: [], alerts: [], sheets: [] };
    for (const child of alert.children) walk(child, inside);
    if (inside.nodes.length)
      return { ...base, layer: 'alert', text: textOf(alert), buttons: read(inside.nodes, 'alert') };
  }
  const sheet = found.sheets.at(-1);
  if (sheet) {
    const inside: Found = { nodes: [], alerts: [], sheets: [] };
    for (const child of sheet.children) walk(child, inside);
    const [alert] = inside.alerts;
    if (alert) {
      const within: Found = { nodes: [], alerts: [], sheets: [] };
      for (const child of alert.children) walk(child, within);
      if (within.nodes.length)
        return {
          ...base,
          layer: 'alert',
          text: textOf(alert),
          buttons: read(within.nodes, 'alert'),
        };
    }
    if (inside.nodes.length)
      return { ...base, layer: 'sheet', buttons: read(inside.nodes, 'sheet') };
  }
  return { ...base, layer: 'page', buttons: page };
}
