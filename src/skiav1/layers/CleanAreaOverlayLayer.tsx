import { Group, Image } from '@shopify/react-native-skia';
import { memo } from 'react';
import { getSampling } from '../drawing/sampling';
import { useAddress, useSceneImage } from '../drawing/use-scene-image';
import type { ImageFilter, RasterOverlayItem } from '../graphics/types';
import { useCleanAreaOverlayStore } from '../scene/stores';
import { getRasterRect } from './RasterLayer';

/** The images of cleaned areas, over the map. */
export const CleanAreaOverlayLayer = memo(() => {
  const items = useCleanAreaOverlayStore((state) => state.items);
  return <RasterOverlayItemsLayer items={items} />;
});

interface Props {
  /** In drawing order. */
  items: RasterOverlayItem[];
  /** For items that name none. */
  filterMode?: ImageFilter;
}

export function RasterOverlayItemsLayer({ items, filterMode }: Props) {
  if (items.length === 0) return null;
  return (
    <Group>
      {items.map((item) => (
        <RasterOverlayImageNode
          key={item.id}
          {...item}
          filterMode={item.filterMode ?? filterMode}
        />
      ))}
    </Group>
  );
}

export function RasterOverlayImageNode({ imageSource, filterMode, ...place }: RasterOverlayItem) {
  const image = useSceneImage(useAddress(imageSource));
  if (!image) return null;
  return (
    <Image
      image={image}
      rect={getRasterRect(image, place)}
      fit="contain"
      sampling={getSampling(filterMode)}
    />
  );
}
