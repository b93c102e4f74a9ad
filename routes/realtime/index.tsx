/*
 * Opens the shared realtime screen in cloud mode, passed as a prop.
 */
import { cloudRealtime } from '@/components/realtime/cloud-mode';
import { RealtimeScreen } from '@/components/realtime/RealtimeScreen';

export default function CloudRealtimeScreen() {
  return <RealtimeScreen mode={cloudRealtime} />;
}
