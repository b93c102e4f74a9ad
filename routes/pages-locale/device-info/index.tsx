import { Stack } from 'expo-router';
import { DeviceInfoScreen } from '@/components/device-info/LocaleDeviceInfo';

export default function DeviceInfoRoute() {
  return (
    <>
      <Stack.Screen options={{ gestureEnabled: false }} />
      <DeviceInfoScreen />
    </>
  );
}
