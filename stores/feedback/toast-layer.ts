/*
 * Keeps the toasts on show in a zustand store and ends them by timers held beside it in a
 * module-level map. Two factories make the functions that raise a toast of a given type, and both
 * lead to `upsertToast`, which first removes whatever the new toast replaces and then puts it at
 * the front. Dismissal, replacement and expiry share one inner removal function, so the list and
 * the timer map stay in step. `showAppPromiseToast` builds on this by raising its loading card and
 * its ending under the same id.
 */
import { create } from 'zustand';
import { TOAST_TONE_MAP, type ToastType } from './toast-tone';
import type { ToastContentSource } from './toasts';

/* An older set of toasts, with cards in the middle. Screens take those of `toasts.ts`. */

export type ToastId = string | number;

export interface AppToastItem {
  id: ToastId;
  type: ToastType;
  title: ToastContentSource;
  description?: ToastContentSource;
  channel: 'default' | 'ws';
  placement: 'default' | 'center';
  /** Colours of a centre card. */
  style?: { backgroundColor?: string; textColor?: string };
  /** Milliseconds; zero or less: until it is dismissed or replaced. */
  duration: number;
  dismissible: boolean;
}

export type AppToastOptions = Partial<Omit<AppToastItem, 'type' | 'title'>>;

type ToastFields = AppToastOptions & Pick<AppToastItem, 'type' | 'title'>;

interface AppToastState {
  /** Newest first. */
  items: AppToastItem[];
  upsertToast: (fields: ToastFields) => ToastId;
  dismissToast: (id?: ToastId, channel?: AppToastItem['channel']) => void;
}

const timers = new Map<ToastId, ReturnType<typeof setTimeout>>();
/**
 * Moves only when a caller gives no id: the first such toast is `app-toast-1`, the next
 * `app-toast-2`.
 */
let lastId = 0;

export const useAppToastStore = create<AppToastState>()((set, get) => {
  /** An item never leaves without its timer, so no timer can end a later toast. */
  const remove = (leaves: (item: AppToastItem) => boolean) => {
    const { items } = get();
    for (const { id } of items.filter(leaves)) {
      clearTimeout(timers.get(id));
      timers.delete(id);
    }
    set({ items: items.filter((item) => !leaves(item)) });
  };

  return {
    items: [],
    upsertToast: ({
      id = `app-toast-${++lastId}`,
      channel = 'default',
      placement = 'default',
      duration = 3000,
      dismissible = true,
      ...texts
    }) => {
      // Three things make room: the same id, a second toast on "ws", and a second one in the
      // centre. Plain toasts on the default channel pile up without a limit.
      remove(
        (item) =>
          item.id === id ||
          (channel === 'ws' && item.channel === 'ws') ||
          (placement === 'center' && item.placement === 'center'),
      );
      const item = { id, channel, placement, duration, dismissible, ...texts };
      // `remove` has just set a new list, so it must be read again here; an earlier copy would
      // bring the removed items back.
      set({ items: [item, ...get().items] });
      // Expiry goes through `dismissToast`, which also takes the spent entry out of `timers`.
      if (duration > 0)
        timers.set(
          id,
          setTimeout(() => get().dismissToast(id), duration),
        );
      return id;
    },
    dismissToast: (id, channel) =>
      remove((item) => {
        // Compared with undefined, so 0 counts as an id. A given id decides alone and `channel` is
        // then ignored; with neither, everything goes.
        if (id !== undefined) return item.id === id;
        return channel === undefined || item.channel === channel;
      }),
  };
});

const plain =
  (type: ToastType) =>
  (title: ToastContentSource, options: AppToastOptions = {}): ToastId =>
    useAppToastStore.getState().upsertToast({ ...options, type, title });

const centre = (type: ToastType) => {
  // Cuts the pairs of a `#RRGGBB` colour out by position: '#DC2626' gives DC, 26, 26, so 220, 38,
  // 38. A three-digit colour would end in NaN.
  const [red, green, blue] = [1, 3, 5].map((at) =>
    Number.parseInt(TOAST_TONE_MAP[type].iconColor.slice(at, at + 2), 16),
  );
  const colours = {
    backgroundColor: `rgba(${red}, ${green}, ${blue}, 0.86)`,
    textColor: '#F8FAFC',
  };
  // Order matters: `options` may override the three defaults above it, but not `type` and `title`.
  // `style` is merged field by field, so a caller who sets only `textColor` keeps the background
  // of the type.
  return (title: ToastContentSource, options: AppToastOptions = {}): ToastId =>
    useAppToastStore.getState().upsertToast({
      placement: 'center',
      duration: 1800,
      dismissible: false,
      ...options,
      style: { ...colours, ...options.style },
      type,
      title,
    });
};

export const showAppToast = plain('default');
export const showAppLoadingToast = plain('loading');

export const showAppCenterToast = centre('default');
export const showAppCenterSuccessToast = centre('success');
export const showAppCenterErrorToast = centre('error');
export const showAppCenterWarningToast = centre('warning');
export const showAppCenterInfoToast = centre('info');

export const showAppSuccessToast = showAppCenterSuccessToast;
export const showAppErrorToast = showAppCenterErrorToast;
export const showAppWarningToast = showAppCenterWarningToast;
export const showAppInfoToast = showAppCenterInfoToast;

export const dismissAppToast = (id?: ToastId) => useAppToastStore.getState().dismissToast(id);

/**
 * Without a channel this empties the whole list, just as `dismissAppToast` does without an id.
 */
export const dismissAppToastByChannel = (channel?: AppToastItem['channel']) =>
  useAppToastStore.getState().dismissToast(undefined, channel);

export interface AppPromiseToastOptions<T> {
  loading?: string;
  success?: string | ((result: T) => string);
  error?: string | ((failure: unknown) => string);
  description?: string | ((outcome: unknown) => string);
  finally?: () => void;
}

const textOf = <T>(text: string | ((outcome: T) => string) | undefined, outcome: T) =>
  typeof text === 'function' ? text(outcome) : text;

/** Shows a loading card while `work` runs, then how it ended; settles as the work does. */
export function showAppPromiseToast<T>(
  work: Promise<T> | (() => Promise<T>),
  options: AppPromiseToastOptions<T> = {},
): Promise<T> {
  const { loading = '处理中...', success, error, description } = options;
  // Duration 0 sets no timer, and the default placement keeps other centre messages from replacing
  // the card. A `description` function has to wait, since it needs the outcome.
  const id = showAppLoadingToast(loading, {
    description: typeof description === 'function' ? undefined : description,
    dismissible: false,
    duration: 0,
  });
  // The same id makes the ending replace the loading card, and `dismissible` overrides the false
  // that centre cards start with.
  const ending = (outcome: unknown) => ({
    id,
    description: textOf(description, outcome),
    dismissible: true,
  });
  // Called inside a promise: work that throws at once fails like any other.
  const running = (async () => (typeof work === 'function' ? work() : work))();
  return running
    .then(
      (result) => {
        // `||` rather than `??`, so that an empty text also falls back to the standard one.
        showAppSuccessToast(textOf(success, result) || '处理成功', ending(result));
        return result;
      },
      (failure) => {
        showAppErrorToast(textOf(error, failure) || '处理失败', ending(failure));
        throw failure;
      },
    )
    .finally(options.finally);
}
