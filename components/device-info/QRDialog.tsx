/*
 * Shows a serial number in a dialog, as its title and as a QR code; a blank number leaves the
 * title empty and draws no code.
 */
import { StyleSheet, View } from 'react-native';
import QRCode from 'react-native-qrcode-svg';
import { CardDialog } from '@/components/widgets/CardDialog';

interface QRDialogProps {
  visible: boolean;
  /** The serial number. */
  sn: string;
  onClose: () => void;
}

/** Another phone can read the robot's serial number here. */
export function QRDialog({ visible, sn, onClose }: QRDialogProps) {
  // Trimmed once for both uses, so that title and code carry the same characters.
  const serial = sn.trim();
  return (
    <CardDialog visible={visible} onClose={onClose} title={serial}>
      {serial !== '' && (
        <View style={styles.code}>
          <QRCode value={serial} size={220} color="black" backgroundColor="white" />
        </View>
      )}
    </CardDialog>
  );
}

const styles = StyleSheet.create({ code: { alignItems: 'center', paddingBottom: 8 } });
