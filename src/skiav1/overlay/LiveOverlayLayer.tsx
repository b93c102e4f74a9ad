import { Group } from '@shopify/react-native-skia';
import { memo } from 'react';
import type { SharedValue } from 'react-native-reanimated';
import type { LiveOverlayScope } from '../scene/live-overlay-store';
import { DynamicDrivingPathLayer } from './DynamicDrivingPathLayer';
import { DynamicRasterLayer } from './DynamicRasterLayer';
import { RunningPlanLayer } from './LivePlanningLayers';
import { RobotSpriteLayer } from './RobotSpriteLayer';

interface Props {
  /** The view's, in screen points a scene unit. */
  scale: SharedValue<number>;
  /** Takes the size in pixels of the map image that is being recorded. */
  onRasterImageLoaded?(width: number, height: number): void;
  /** A canvas passes no context on: say it here. */
  scope?: LiveOverlayScope;
}

/**
 * What the robot reports live, in scene units: the last layer inside of the view's transform. The plan
 * that it is running rests below.
 */
export const LiveOverlayLayer = memo(({ scale, onRasterImageLoaded, scope }: Props) => (
  <Group>
    <DynamicRasterLayer onImageLoaded={onRasterImageLoaded} scale={scale} scope={scope} />
    <RunningPlanLayer ground="recording" scope={scope} />
    <DynamicDrivingPathLayer scope={scope} />
    <RobotSpriteLayer scale={scale} scope={scope} />
  </Group>
));
