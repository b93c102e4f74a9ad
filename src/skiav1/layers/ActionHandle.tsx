import {
  Circle,
  Group,
  ImageShader,
  type SkImage,
  type Transforms3d,
} from '@shopify/react-native-skia';
import type { SharedValue } from 'react-native-reanimated';
import { PLANNING_ACTION_ICON_SIZE as SIZE } from '../editing/planning-handles';
import type { ScenePoint } from '../graphics/types';

interface Props {
  image: SkImage;
  /** Places and sizes the handle, which is drawn about its own point. */
  transform: SharedValue<Transforms3d>;
}

/** The transform of a handle; the visual scale keeps it at its size on the screen. */
export function placeHandle({ x, y }: ScenePoint, visualScale: number): Transforms3d {
  'worklet';
  return [{ translateX: x }, { translateY: y }, { scale: visualScale }];
}

const box = { x: -SIZE / 2, y: -SIZE / 2, width: SIZE, height: SIZE };
/**
 * Soft enough for an icon that is drawn a little smaller than it is. The library takes a filter with
 * mipmaps for such a pair of numbers, too, and draws black.
 */
const sampling = { B: 1 / 3, C: 1 / 3 };

/**
 * An icon as a disc. A browser draws images smaller without jagged edges only as a shader; and unlike
 * a recorded picture, this hides with its group.
 */
export const DiscIcon = ({ image }: Pick<Props, 'image'>) => (
  <Circle r={SIZE / 2}>
    <ImageShader image={image} rect={box} fit="contain" sampling={sampling} />
  </Circle>
);

/** A handle that does something. */
export const ActionHandle = ({ image, transform }: Props) => (
  <Group transform={transform}>
    <DiscIcon image={image} />
  </Group>
);
