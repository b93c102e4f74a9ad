/*
 * Draws a list of images over the map, each placed by its own origin and size. The store's items
 * go through the list component, which gives each one a node that loads its picture and hands it
 * to PlacedImage with a computed rectangle. The view's scale travels along as a shared value.
 */
import { Group } from '@shopify/react-native-skia';
import { memo } from 'react';
import type { SharedValue } from 'react-native-reanimated';
import { PlacedImage } from '../drawing/PlacedImage';
import { useAddress, useSceneImage } from '../drawing/use-scene-image';
import type { ImageFilter, RasterOverlayItem } from '../graphics/types';
import { useCleanAreaOverlayStore } from '../scene/stores';
import { getRasterRect } from './RasterLayer';

/** The images of cleaned areas, over the map. */
export const CleanAreaOverlayLayer = memo(({ scale }: { scale: SharedValue<number> }) => {
  // The selector takes `items` alone, so other changes in the store don't render this layer again.
  const items = useCleanAreaOverlayStore((state) => state.items);
  return <RasterOverlayItemsLayer items={items} scale={scale} />;
});

interface Props {
  /** In drawing order. */
  items: RasterOverlayItem[];
  /** For items that name none. */
  filterMode?: ImageFilter;
  /** The view's. */
  scale: SharedValue<number>;
}

export function RasterOverlayItemsLayer({ items, filterMode, scale }: Props) {
  if (items.length === 0) return null;
  return (
    <Group>
      {items.map((item) => (
        <RasterOverlayImageNode
          key={item.id}
          {...item}
          filterMode={item.filterMode ?? filterMode}
          scale={scale}
        />
      ))}
    </Group>
  );
}

interface ItemProps extends RasterOverlayItem {
  scale: SharedValue<number>;
}

/**
 * A component for each image, because the loading hooks can't be called in a loop over a list
 * whose length changes.
 */
export function RasterOverlayImageNode({ imageSource, filterMode, scale, ...place }: ItemProps) {
  const picture = useSceneImage(useAddress(imageSource));
  // Until there is a picture, this item draws nothing; its neighbours aren't held up.
  if (!picture) return null;
  return (
    <PlacedImage
      picture={picture}
      rect={getRasterRect(picture, place)}
      filter={filterMode}
      scale={scale}
    />
  );
}
