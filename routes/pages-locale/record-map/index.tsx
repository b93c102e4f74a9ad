/*
 * Opens the shared map recording screen in robot mode, passed as a prop.
 */
import { RecordMapScreen } from '@/components/record-map/RecordMapScreen';
import { robotRecordMap } from '@/components/record-map/robot-mode';

export default function LocaleRecordMapScreen() {
  return <RecordMapScreen mode={robotRecordMap} />;
}
