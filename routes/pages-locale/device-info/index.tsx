/*
 * Shows the locale variant of the device info with swiping back switched off.
 */
import { DeviceInfoScreen } from '@/components/device-info/LocaleDeviceInfo';
import { SwipeBack } from '@/components/shell/SwipeBack';

export default function DeviceInfoRoute() {
  return (
    <>
      <SwipeBack enabled={false} />
      <DeviceInfoScreen />
    </>
  );
}
