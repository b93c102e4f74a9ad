/*
 * Turns a device's type code into a robot model and hands model and avatar to one image; a device
 * with neither gets a profile picture with an empty address.
 */
import { StyleSheet, View } from 'react-native';
import type { CloudDeviceListItem } from '@/api/robot';
import { colors } from '@/components/theme/colors';
import { ProfilePicture } from '@/components/widgets/ProfilePicture';
import { RobotImage } from '@/components/widgets/RobotImage';
import { ROBOT_TYPES } from '@/config/robots/models';

/** The models by the codes of the device list. */
const MODELS = new Map<string, string>([
  ['Q7', ROBOT_TYPES.Q7],
  ['Q7_pro', ROBOT_TYPES.Q7_PRO],
  ['Q9_mini', ROBOT_TYPES.Q9_MINI],
]);

/**
 * Hidden from screen readers, for it adds no words to the row.
 */
export function DevicePicture({ device }: { device: CloudDeviceListItem }) {
  // The codes must match exactly: "Q7_pro" finds its model, "Q7_PRO" gives undefined, and then the
  // avatar alone decides.
  const model = MODELS.get(device.deviceTSCode);
  return (
    <View aria-hidden style={styles.box}>
      {model || device.avatar ? (
        <RobotImage robotModel={model} httpImg={device.avatar} style={styles.picture} />
      ) : (
        <ProfilePicture uri="" size={48} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  box: {
    width: 72,
    height: 72,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 16,
    backgroundColor: colors.card,
  },
  picture: { width: 60, height: 60 },
});
