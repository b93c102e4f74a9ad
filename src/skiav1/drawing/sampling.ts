/*
 * Turns a graphic's filter into Skia sampling options: anything but 'nearest', a missing filter
 * included, is sampled linearly, without mipmaps.
 */
import { FilterMode, MipmapMode } from '@shopify/react-native-skia';
import type { ImageFilter } from '../graphics/types';

export const getSampling = (filter: ImageFilter = 'linear') => ({
  filter: filter === 'nearest' ? FilterMode.Nearest : FilterMode.Linear,
  mipmap: MipmapMode.None,
});
