import { Stack } from 'expo-router';

const ON = { gestureEnabled: true };
const OFF = { gestureEnabled: false };

/**
 * Whether a swipe from the edge closes the screen. A new record each time, as a screen would write it,
 * draws the whole stack anew.
 */
export const SwipeBack = ({ enabled }: { enabled: boolean }) => (
  <Stack.Screen options={enabled ? ON : OFF} />
);
