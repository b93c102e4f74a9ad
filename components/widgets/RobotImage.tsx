import { Image, type ImageStyle, type StyleProp } from 'react-native';
import { ROBOT_TYPES } from '@/config/robots/models';
import { robotPictureOf } from './robot-pictures';

interface RobotImageProps {
  robotModel?: string;
  /** Address of the robot's own picture, for a model that the app has none of. */
  httpImg?: string;
  /** The whole picture shows inside this size. */
  style?: StyleProp<ImageStyle>;
}

export function RobotImage({ robotModel = '', httpImg, style }: RobotImageProps) {
  const isKnown = Object.values<string>(ROBOT_TYPES).includes(robotModel);
  return (
    <Image
      source={httpImg && !isKnown ? { uri: httpImg } : robotPictureOf(robotModel).source}
      resizeMode="contain"
      style={style}
    />
  );
}
