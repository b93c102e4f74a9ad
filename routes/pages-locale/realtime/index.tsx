/*
 * Opens the shared realtime screen in robot mode, passed as a prop.
 */
import { RealtimeScreen } from '@/components/realtime/RealtimeScreen';
import { robotRealtime } from '@/components/realtime/robot-mode';

export default function RobotRealtimeScreen() {
  return <RealtimeScreen mode={robotRealtime} />;
}
