/*
 * Opens the shared point editor in cloud mode, passed as a prop.
 */
import { cloudPointEdit } from '@/components/point-edit/cloud-mode';
import { PointEditScreen } from '@/components/point-edit/PointEditScreen';

export default function CloudPointEditScreen() {
  return <PointEditScreen mode={cloudPointEdit} />;
}
