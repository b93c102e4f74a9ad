import type { ImageSourcePropType } from 'react-native';
import type { RobotModel } from '@/config/robots/models';

interface RobotPicture {
  source: ImageSourcePropType;
  /** Width to height. */
  aspect: number;
}

const TALL = 17 / 18;

const ROBOT_PICTURES: Readonly<Record<RobotModel, RobotPicture>> = {
  Q7: { source: require('@/assets/images/robots/Q7.webp'), aspect: TALL },
  Z7Ozi: { source: require('@/assets/images/robots/Z7Ozi.webp'), aspect: TALL },
  R9Arov: { source: require('@/assets/images/robots/R9Arov.webp'), aspect: 1 },
};

const isKnown = (model: string): model is RobotModel => Object.hasOwn(ROBOT_PICTURES, model);

/** The picture of a model; any other is drawn as a Q7. */
export const robotPictureOf = (model: string): RobotPicture =>
  ROBOT_PICTURES[isKnown(model) ? model : 'Q7'];
