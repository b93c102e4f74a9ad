import type { View } from 'react-native';

export function ignoreClicksOfDrag(view: View | null, dragged: () => boolean) {
  const element = view as unknown as HTMLElement | null;
  const check = (event: MouseEvent) => {
    if (dragged()) event.stopPropagation();
  };
  element?.addEventListener('click', check, true);
  return () => element?.removeEventListener('click', check, true);
}

export function keepFromScrolling(view: View | null, dragged: () => boolean) {
  const element = view as unknown as HTMLElement | null;
  const check = (event: TouchEvent) => {
    if (dragged()) event.preventDefault();
  };
  element?.addEventListener('touchmove', check, { passive: false });
  return () => element?.removeEventListener('touchmove', check);
}
