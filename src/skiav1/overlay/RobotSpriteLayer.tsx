/*
 * Shows each robot as a sprite that glides between packets. React renders the list of robots with
 * one shared picture, but poses bypass it: a store subscription passes packets to receive, which
 * writes targets and velocities into shared values, and a frame callback eases the animated pose
 * towards them. A derived transform joins that pose with the view's scale.
 */
import {
  FilterMode,
  Group,
  MipmapMode,
  Picture,
  type SkImage,
  type SkPicture,
} from '@shopify/react-native-skia';
import { memo, useEffect, useMemo, useRef, useState } from 'react';
import {
  makeMutable,
  type SharedValue,
  useDerivedValue,
  useFrameCallback,
} from 'react-native-reanimated';
import { createIconHook } from '../drawing/bundled-files';
import { recordPicture } from '../drawing/record';
import { useRelease } from '../drawing/use-release';
import {
  getLiveOverlayStore,
  type LiveOverlayScope,
  type LiveRobotItem,
  useLiveOverlayStoreByScope,
} from '../scene/live-overlay-store';
import { ROBOT_SPRITE_ANCHOR_X, ROBOT_SPRITE_ANCHOR_Y, ROBOT_SPRITE_BASE_WIDTH } from './constants';
import { CLEANER_ROBOT_IMAGE_SOURCE } from './robot-image';
import { getRobotVisualScale, type RobotCourse, stepFrame, stepPacket } from './robot-motion';

const useRobotImage = createIconHook({ image: CLEANER_ROBOT_IMAGE_SOURCE });

interface LayerProps {
  /** The view's, in screen points a scene unit. */
  scale: SharedValue<number>;
  scope?: LiveOverlayScope;
}

export const RobotSpriteLayer = memo(({ scale, scope }: LayerProps) => {
  const robots = useSprites(scope);
  const { image } = useRobotImage();
  const picture = useMemo(() => image && recordSprite(image), [image]);
  useRelease(picture);
  if (!picture) return null;
  return robots.map((robot) => (
    <RobotSpriteItem key={robot.id} robot={robot} scale={scale} scope={scope} picture={picture} />
  ));
});

/** The robot's image about the robot's own point, in scene units. */
const recordSprite = (image: SkImage) =>
  recordPicture((canvas) => {
    // For an image 240 pixels wide and 200 high the scale is 12 / 240 = 0.05. The shift comes
    // after the scale and so is in image pixels: -120 and -116, which puts the anchor on the
    // origin. The lower bound of 1 avoids a division by zero.
    const scale = ROBOT_SPRITE_BASE_WIDTH / Math.max(image.width(), 1);
    canvas.scale(scale, scale);
    canvas.translate(
      -image.width() * ROBOT_SPRITE_ANCHOR_X,
      -image.height() * ROBOT_SPRITE_ANCHOR_Y,
    );
    // Of all ways to draw an image, only this one makes it small without jagged edges in a browser.
    canvas.drawImageOptions(image, 0, 0, FilterMode.Linear, MipmapMode.Linear);
  });

/** Another list only when a robot comes, goes, shows or hides: packets must not draw the map anew. */
function useSprites(scope?: LiveOverlayScope): LiveRobotItem[] {
  const sprites = useRef<LiveRobotItem[]>([]);
  return useLiveOverlayStoreByScope(scope, ({ robots }) => {
    const known = sprites.current;
    const same =
      robots.length === known.length &&
      robots.every(({ id, visible }, i) => id === known[i]?.id && visible === known[i]?.visible);
    // Handing back the former array keeps the selector's result identical, so a mere pose change
    // doesn't render the layer. The poses in it grow old; useRobotMotion reads the current ones
    // from robotsById.
    if (!same) sprites.current = robots;
    return sprites.current;
  });
}

interface ItemProps extends LayerProps {
  robot: LiveRobotItem;
  picture: SkPicture;
}

const RobotSpriteItem = memo(({ robot, scale, scope, picture }: ItemProps) => {
  const { animatedX, animatedY, animatedAngle } = useRobotMotion(robot, scope);
  // Scale and rotation act about the picture's origin, the robot's anchor, before the translation
  // moves it to its place.
  const transform = useDerivedValue(() => [
    { translateX: animatedX.get() },
    { translateY: animatedY.get() },
    { rotate: animatedAngle.get() },
    { scale: getRobotVisualScale(scale.get()) },
  ]);
  return (
    robot.visible && (
      <Group transform={transform}>
        <Picture picture={picture} />
      </Group>
    )
  );
});

/** Carries a robot on from packet to packet, past React. */
function useRobotMotion(robot: LiveRobotItem, scope?: LiveOverlayScope) {
  // The initializer runs once per mounted item, so a later robot prop doesn't reset the motion.
  // Items are keyed by id, so another robot gets its own.
  const [{ motion, receive }] = useState(() => createRobotMotion(robot));
  const { id } = robot;
  useEffect(() => {
    const store = getLiveOverlayStore(scope);
    const look = () => receive(store.getState().robotsById.get(id));
    // Picks up a packet that came between the render and the subscription.
    look();
    return store.subscribe(look);
  }, [id, scope, receive]);
  useFrameCallback(({ timeSincePreviousFrame }) => {
    stepFrame(motion, timeSincePreviousFrame ?? 16);
  });
  return motion;
}

const PACKET_FIELDS = ['x', 'y', 'angle', 'updatedAt'] as const;

function createRobotMotion(robot: LiveRobotItem) {
  let last = robot;
  let { track, course } = stepPacket(null, robot);
  const motion = {
    animatedX: makeMutable(robot.x),
    animatedY: makeMutable(robot.y),
    animatedAngle: makeMutable(robot.angle),
    targetX: makeMutable(course.targetX),
    targetY: makeMutable(course.targetY),
    targetAngle: makeMutable(course.targetAngle),
    velocityX: makeMutable(course.velocityX),
    velocityY: makeMutable(course.velocityY),
    velocityAngle: makeMutable(course.velocityAngle),
    followDuration: makeMutable(course.followDuration),
    elapsedSincePacketMs: makeMutable(course.elapsedSincePacketMs),
  };
  const receive = (next?: LiveRobotItem) => {
    // The store may call for changes that don't concern this robot. Taking the same packet in
    // again would set the elapsed time and the velocities to 0, as its time is not later.
    // Object.is also matches NaN with NaN.
    if (!next || PACKET_FIELDS.every((field) => Object.is(next[field], last[field]))) return;
    last = next;
    ({ track, course } = stepPacket(track, next));
    // The course has no animated keys, so the sprite stays where it is and eases towards the new
    // target.
    for (const key of Object.keys(course) as (keyof RobotCourse)[]) motion[key].set(course[key]);
  };
  return { motion, receive };
}
