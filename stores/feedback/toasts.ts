import type { ReactElement } from 'react';
import { create } from 'zustand';
import type { ToastType } from './toast-tone';

export type ToastContent = string | number | ReactElement;
export type ToastContentSource = ToastContent | (() => ToastContent);

export interface ToastV2Options {
  description?: ToastContentSource;
  /** "ws" for notices that come from a robot, else "default". */
  channel?: string;
  /** Milliseconds; 2000 when absent. */
  duration?: number;
  /** Whether the user may close the toast; true when absent. */
  dismissible?: boolean;
}

interface ToastV2 {
  id: number;
  type: ToastType;
  title: ToastContent;
  description?: ToastContent;
  channel: string;
  duration: number;
  dismissible: boolean;
}

export const TOAST_CHANNEL_LIMITS: Partial<Record<string, number>> = { default: 2, ws: 2 };

interface ToastV2State {
  /** Oldest first. Several hosts may draw them at once, so time runs here. */
  toasts: ToastV2[];
  /** What stops a robot, in front now: how far it reaches up in the window, in px with normal letters. */
  stops: { height: number }[];
}

export const useToastV2Store = create<ToastV2State>()(() => ({ toasts: [], stops: [] }));

/** For what stops a robot, while it is in front: no toast lies over it. Returns its own undo. */
export function keepStopFree(height = 64): () => void {
  const stop = { height };
  useToastV2Store.setState(({ stops }) => ({ stops: [...stops, stop] }));
  return () =>
    useToastV2Store.setState(({ stops }) => ({ stops: stops.filter((other) => other !== stop) }));
}

/** Draws nothing anew for a toast that had gone before its time. */
const keepToasts = (keep: (toast: ToastV2) => boolean) =>
  useToastV2Store.setState((state) =>
    state.toasts.every(keep) ? state : { toasts: state.toasts.filter(keep) },
  );

/** Ends the oldest toasts of a full channel, but never one that shows running work. */
function makeRoom(channel: string) {
  const current = useToastV2Store.getState().toasts.filter((toast) => toast.channel === channel);
  const excess = current.length - (TOAST_CHANNEL_LIMITS[channel] ?? 2) + 1;
  if (excess <= 0) return;
  const dropped = current.filter((toast) => toast.type !== 'loading').slice(0, excess);
  keepToasts((toast) => !dropped.includes(toast));
}

export const contentOf = <T>(source: T | (() => T)) =>
  typeof source === 'function' ? (source as () => T)() : source;

let lastId = 0;

const raise =
  (type: ToastType) =>
  (title: ToastContentSource, options: ToastV2Options = {}): number => {
    const { channel = 'default', duration = 2000, dismissible = true } = options;
    const texts = { title: contentOf(title), description: contentOf(options.description) };
    makeRoom(channel);
    const id = ++lastId;
    const toast: ToastV2 = { id, type, ...texts, channel, duration, dismissible };
    useToastV2Store.setState(({ toasts }) => ({ toasts: [...toasts, toast] }));
    // Work may take longer than any duration: a loading toast stays until its owner ends it.
    if (type !== 'loading') setTimeout(() => dismissAppToastV2(id), duration);
    return id;
  };

export const showAppToastV2 = raise('default');
export const showAppSuccessToastV2 = raise('success');
export const showAppErrorToastV2 = raise('error');
export const showAppWarningToastV2 = raise('warning');
export const showAppInfoToastV2 = raise('info');
export const showAppLoadingToastV2 = raise('loading');

/** Ends one toast, or without an id every toast of every channel. */
export const dismissAppToastV2 = (id?: number | null) =>
  keepToasts((toast) => Boolean(id) && toast.id !== id);

export const dismissAppToastV2ByChannel = (channel: string) =>
  keepToasts((toast) => toast.channel !== channel);
