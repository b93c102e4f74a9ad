import { Camera, CameraView } from 'expo-camera';
import { StyleSheet } from 'react-native';
import type { Permission } from './permission';

export const getCameraPermission = (): Promise<Permission> => Camera.getCameraPermissionsAsync();

export const requestCameraPermission = (): Promise<Permission> =>
  Camera.requestCameraPermissionsAsync();

export interface QrCameraProps {
  /** Codes are read only while there is one; the same code is read again and again. */
  onRead?: (text: string) => void;
  /** The camera can't be used. */
  onFailure: (message: string) => void;
}

/** The picture of the back camera; fills its parent. */
export const QrCamera = ({ onRead, onFailure }: QrCameraProps) => (
  <CameraView
    style={StyleSheet.absoluteFill}
    facing="back"
    barcodeScannerSettings={{ barcodeTypes: ['qr'] }}
    onBarcodeScanned={onRead && (({ data }) => onRead(data))}
    onMountError={({ message }) => onFailure(message)}
  />
);
