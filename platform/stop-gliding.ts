import type { View } from 'react-native';

/** For the `ref` of a view that takes touches. Phones have nothing to stop. */
export const stopGliding = (_view: View | null) => {};
