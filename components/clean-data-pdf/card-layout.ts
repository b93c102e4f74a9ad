import type { MapOrigin, Size } from '@/src/skiav1/graphics/types';
import { getFitToRasterTransform, getRasterSceneMetrics } from '@/src/skiav1/scene/view-geometry';

/** A picture of the floor, as many pixels wide and high. */
export interface FloorPicture extends Size {
  /** Its lower left corner, metres. */
  origin: MapOrigin;
}

export interface Box extends Size {
  left: number;
  top: number;
}

/** Gives the boxes in which pictures lie on a card that holds the whole map. */
export function fitMap(card: Size, map: FloorPicture): (picture: FloorPicture) => Box {
  const metricsOf = ({ width, height, origin }: FloorPicture) =>
    getRasterSceneMetrics(width, height, origin);
  const { scale, translateX, translateY } = getFitToRasterTransform(card, metricsOf(map));
  return (picture) => {
    const { offsetX, offsetY, width, height } = metricsOf(picture);
    return {
      left: offsetX * scale + translateX,
      top: offsetY * scale + translateY,
      width: width * scale,
      height: height * scale,
    };
  };
}
