/*
 * Opens the shared map recording screen in cloud mode, passed as a prop.
 */
import { cloudRecordMap } from '@/components/record-map/cloud-mode';
import { RecordMapScreen } from '@/components/record-map/RecordMapScreen';

export default function CloudRecordMapScreen() {
  return <RecordMapScreen mode={cloudRecordMap} />;
}
