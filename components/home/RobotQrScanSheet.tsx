/*
 * Shows a full window in which a robot's serial number is scanned or typed and then used to
 * connect. useRobotScan owns the stage, the number and the actions; the sheet turns them into one
 * card at a time and feeds it the camera's readings. The card is chosen in a fixed order: a
 * running or ended attempt first, then a refused permission, a number to confirm, a broken camera
 * and last the finder. The camera lies behind the cards as a layer of its own.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { type ReactNode, useEffect, useState } from 'react';
import { ActivityIndicator, ScrollView, StyleSheet, View } from 'react-native';
import { FormButton } from '@/components/form/FormButton';
import { fieldStyles } from '@/components/form/field-styles';
import { MyInput } from '@/components/form/MyInput';
import { ReturnKeys } from '@/components/form/ReturnKeys';
import { useOpeningState } from '@/components/pickers/use-opening-state';
import { colors } from '@/components/theme/colors';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { FullWindow } from '@/components/widgets/FullWindow';
import { Pressable } from '@/components/widgets/Pressable';
import { logFailure } from '@/lib/log';
import { useAppTranslation } from '@/locales';
import { QrCamera } from '@/platform/qr-camera';
import { useCameraPermission } from './use-camera-permission';
import { type ConnectRobot, type RobotConnectStage, useRobotScan } from './use-robot-scan';

interface RobotQrScanSheetProps {
  visible: boolean;
  /**
   * Handed to useRobotScan and not called here: the window's own close button goes to robot.leave,
   * so that the hook can give up a running attempt first.
   */
  onClose: () => void;
  /** Takes the phone to the robot with this serial number; answers whether it got there. */
  onSubmitSn: ConnectRobot;
}

/**
 * Counted from the moment the camera component is mounted, in milliseconds.
 */
const CAMERA_START_MS = 350;

/** The code on a robot is its serial number: read or typed, it leads the phone to that robot's Wi-Fi. */
export function RobotQrScanSheet({ visible, onClose, onSubmitSn }: RobotQrScanSheetProps) {
  const { t } = useAppTranslation();
  const [permission, askPermission] = useCameraPermission(visible);
  // Takes the camera down when it fails. Setting it back to false mounts a new Camera, which waits
  // out its start delay again.
  const [broken, setBroken] = useOpeningState(visible, () => false);
  // While closing is set the camera is already gone, though the window may still be visible. The
  // rest, robot, holds the actions.
  const { stage, serial, closing, ...robot } = useRobotScan(visible, onClose, onSubmitSn);

  // False both for a refusal and for a permission not yet known. The permission card therefore
  // also asks for permission itself; until the answer is there the scene stays empty instead of
  // flashing a refusal.
  const granted = !!permission?.granted;
  // An empty string is not null: it means the user is typing and opens the entry card. Outside
  // scanning the camera stays mounted but gets no onRead, so a code still in view cannot replace
  // the number being confirmed.
  const scanning = stage === 'idle' && serial === null;
  return (
    <FullWindow
      visible={visible}
      title={t('t_home_qr_scan_title')}
      backIcon="close"
      animationType="fade"
      onClose={robot.leave}
    >
      <View style={styles.scene}>
        {granted && !broken && !closing && stage !== 'success' && (
          <Camera
            onRead={scanning ? robot.read : undefined}
            onFailure={(message) => {
              // The message goes to the log; the user gets a general card that offers another try
              // or typing the number. As the number is checked before broken, typing works without
              // a camera.
              logFailure('[qr-scan] the camera failed:', message);
              setBroken(true);
            }}
          />
        )}
        {stage !== 'idle' ? (
          <StageCard stage={stage} onCancel={robot.cancel} onRetry={robot.rescan} />
        ) : permission && !granted ? (
          <Card
            icon="camera-outline"
            title={t('t_home_qr_scan_camera_permission_required')}
            text={t('t_no_camera_permission_info')}
          >
            <FormButton
              title={t(
                permission.canAskAgain ? 't_home_qr_scan_camera_permission_grant' : 't_setting',
              )}
              onPress={askPermission}
            />
          </Card>
        ) : serial !== null ? (
          <Card
            icon="qr-code-outline"
            title={t('t_home_qr_scan_result_title')}
            text={t('t_home_qr_scan_confirm_hint')}
          >
            <MyInput
              label={t('t_home_qr_scan_sn_label')}
              boxed
              placeholder={t('t_home_qr_scan_sn_label')}
              keyboardType="username"
              autoComplete="off"
              autoFocus={robot.typing}
              value={serial}
              onChangeText={robot.edit}
            />
            <FormButton
              title={t('t_home_qr_scan_connect')}
              disabled={!serial.trim()}
              onPress={robot.connect}
            />
            <TextButton title={t('t_home_qr_scan_retry')} onPress={robot.rescan} />
          </Card>
        ) : broken ? (
          <Card
            icon="camera-outline"
            title={t('t_home_qr_scan_camera_unavailable')}
            text={t('t_home_qr_scan_camera_unavailable_info')}
          >
            <FormButton title={t('t_home_qr_scan_retry')} onPress={async () => setBroken(false)} />
            <TextButton title={t('t_manual_to_add')} onPress={robot.type} />
          </Card>
        ) : (
          granted && <Finder onType={robot.type} />
        )}
      </View>
    </FullWindow>
  );
}

/** Starts once the window has faded in. */
function Camera(camera: Parameters<typeof QrCamera>[0]) {
  const [ready, setReady] = useState(false);
  // Runs once per mount. Closing after 200 ms, say, clears the timer, and the camera is never
  // started.
  useEffect(() => {
    // The third argument is passed on to setReady, so the timer calls setReady(true).
    const timer = setTimeout(setReady, CAMERA_START_MS, true);
    return () => clearTimeout(timer);
  }, []);
  // The props are passed on at each render, so switching onRead on or off reaches the running
  // camera without a new start.
  return ready && <QrCamera {...camera} />;
}

/**
 * The frame is only a guide for the eye and takes no touches. The button below it leads to typing
 * the number.
 */
function Finder({ onType }: { onType: () => void }) {
  const { t } = useAppTranslation();
  return (
    <>
      <View style={styles.aim}>
        <View style={styles.frame} />
        <ThemedText isFramed style={styles.hint}>
          {t('t_home_qr_scan_hint')}
        </ThemedText>
      </View>
      <Pressable accessibilityRole="button" onPress={onType} style={fading(styles.type)}>
        <ThemedText isFramed style={styles.typeText}>
          {t('t_manual_to_add')}
        </ThemedText>
      </Pressable>
    </>
  );
}

interface StageCardProps {
  /**
   * Leaves out idle, which has no card here: the sheet shows this component for the other stages
   * alone.
   */
  stage: Exclude<RobotConnectStage, 'idle'>;
  onCancel: () => void;
  onRetry: () => void;
}

function StageCard({ stage, onCancel, onRetry }: StageCardProps) {
  const { t } = useAppTranslation();
  switch (stage) {
    case 'success':
      // Has no button, since the sheet closes by itself after a success.
      return <Card icon="checkmark-circle" tone="#16A34A" title={t('t_home_qr_scan_success')} />;
    case 'failed':
      return (
        <Card icon="close-circle" tone="#DC2626" title={t('t_home_qr_scan_failed')}>
          <FormButton title={t('t_home_qr_scan_retry')} onPress={async () => onRetry()} />
        </Card>
      );
    // The stages still under way. Without an icon the Card shows a spinner, and cancelling is the
    // one thing on offer.
    default:
      return (
        <Card
          title={t(
            stage === 'connecting_wifi'
              ? 't_home_qr_scan_connecting'
              : 't_home_qr_scan_initializing',
          )}
        >
          <TextButton title={t('t_text_common_cancel')} onPress={onCancel} />
        </Card>
      );
  }
}

interface CardProps {
  /** Without one, something is running. */
  icon?: 'camera-outline' | 'qr-code-outline' | 'checkmark-circle' | 'close-circle';
  /**
   * Colours the icon or, without one, the spinner.
   */
  tone?: string;
  title: string;
  text?: string;
  children?: ReactNode;
}

/**
 * The content grows to the full height, so a short card sits in the middle and a tall one scrolls.
 * Taps persist as "handled" so that a button reacts to the first tap while the keyboard is open.
 * The live region has a screen reader announce a change of card without interrupting.
 */
const Card = ({ icon, tone = colors.tint, title, text, children }: CardProps) => (
  <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.middle}>
    <View accessibilityLiveRegion="polite" style={styles.card}>
      {icon ? (
        <Ionicons name={icon} size={44} color={tone} style={styles.icon} />
      ) : (
        <ActivityIndicator size="large" color={tone} />
      )}
      <ThemedText isFramed style={styles.title}>
        {title}
      </ThemedText>
      {text && <ThemedText style={styles.text}>{text}</ThemedText>}
      {children && (
        <View style={styles.actions}>
          <ReturnKeys>{children}</ReturnKeys>
        </View>
      )}
    </View>
  </ScrollView>
);

/**
 * The quieter choice beside a FormButton, still 44 points high to be easy to hit.
 */
const TextButton = ({ title, onPress }: { title: string; onPress: () => void }) => (
  <Pressable accessibilityRole="button" onPress={onPress} style={fading(styles.textButton)}>
    <ThemedText style={[fieldStyles.link, styles.textButtonTitle]}>{title}</ThemedText>
  </Pressable>
);

/**
 * The typing button takes 32 + 48 = 80 points from the bottom, so the aim's padding of 88 keeps 8
 * clear of it. The frame shrinks and stays square: in a scene 400 high, 400 − 2 × 88 = 224 remain,
 * and with the gap of 20 and a hint of 24 the frame is 180 instead of 240.
 */
const styles = StyleSheet.create({
  scene: { flex: 1, backgroundColor: '#0F172A' },
  middle: { flexGrow: 1, justifyContent: 'center', padding: 16 },
  aim: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 20,
    paddingHorizontal: 24,
    // Leaves the button its place in a short window.
    paddingVertical: 88,
    pointerEvents: 'none',
  },
  frame: {
    flexShrink: 1,
    height: 240,
    aspectRatio: 1,
    borderWidth: 3,
    borderRadius: 24,
    borderColor: colors.white,
  },
  hint: { color: colors.white, textAlign: 'center' },
  type: {
    position: 'absolute',
    bottom: 32,
    alignSelf: 'center',
    minHeight: 48,
    paddingHorizontal: 28,
    justifyContent: 'center',
    borderRadius: 24,
    backgroundColor: 'rgba(255, 255, 255, 0.92)',
  },
  typeText: { fontWeight: '600', color: colors.tint },
  card: {
    width: '100%',
    maxWidth: 400,
    alignSelf: 'center',
    padding: 20,
    gap: 8,
    borderRadius: 20,
    backgroundColor: colors.white,
  },
  icon: { alignSelf: 'center' },
  title: { marginTop: 8, fontSize: 18, fontWeight: '700', textAlign: 'center' },
  text: { ...designTokens.BODY_SECONDARY_TEXT_STYLE, textAlign: 'center' },
  actions: { marginTop: 16, gap: 12 },
  textButtonTitle: { textAlign: 'center' },
  textButton: { minHeight: 44, alignItems: 'center', justifyContent: 'center' },
});
