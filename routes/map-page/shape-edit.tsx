/*
 * Opens the shared shape editor with the cloud mode for zones.
 */
import { cloudZoneEdit } from '@/components/shape-edit/cloud-mode';
import { ShapeEditScreen } from '@/components/shape-edit/ShapeEditScreen';

export default function CloudShapeEditScreen() {
  return <ShapeEditScreen mode={cloudZoneEdit} />;
}
