/*
 * Keeps the state of the scan sheet, from reading or typing a serial number to the outcome of
 * connecting. The connecting itself is done by the function passed in, which reports its stages
 * and gets a signal to stop. One attempt counts at a time, and results of an aborted one are
 * ignored. Success and leaving both close the sheet after a delay.
 */
import { useEffect, useEffectEvent, useRef } from 'react';
import { useOpeningState } from '@/components/pickers/use-opening-state';
import { useAppTranslation } from '@/locales';
import { showAppWarningToastV2 } from '@/stores/feedback/toasts';
import { SERIAL_NUMBER_LENGTH } from '@/stores/locale/discovery';

export type RobotConnectStage =
  | 'idle'
  | 'connecting_wifi'
  | 'initializing_robot'
  | 'success'
  | 'failed';

export interface RobotConnectOptions {
  onStageChange: (stage: RobotConnectStage) => void;
  /** Aborted as soon as the user gives up: nothing more is to be joined or stored then. */
  signal: AbortSignal;
}

export type ConnectRobot = (serial: string, options: RobotConnectOptions) => Promise<boolean>;

/**
 * The short delay follows when the user leaves, the long one keeps the success on show.
 */
const CLOSE_MS = 120;
const SUCCESS_MS = 1200;

interface Scan {
  stage: RobotConnectStage;
  /** What was read or typed; null while the camera looks for a code. */
  serial: string | null;
  typing: boolean;
  closing: boolean;
}

const looking = (): Scan => ({ stage: 'idle', serial: null, typing: false, closing: false });

/** From the code on a robot to that robot's Wi-Fi; begins anew at each opening of its sheet. */
export function useRobotScan(visible: boolean, onClose: () => void, onConnect: ConnectRobot) {
  const { t } = useAppTranslation();
  const [scan, setScan] = useOpeningState(visible, looking);
  const attempt = useRef<AbortController>(null);
  const change = (part: Partial<Scan>) => setScan((now) => ({ ...now, ...part }));

  // Hiding or unmounting the sheet aborts the attempt, whichever way it was closed.
  useEffect(() => {
    if (visible) return () => attempt.current?.abort();
  }, [visible]);

  // Leaving outranks success: 120 ms instead of 1200. Undefined keeps the sheet open.
  const closeAfter = scan.closing ? CLOSE_MS : scan.stage === 'success' ? SUCCESS_MS : undefined;
  // Lets the owner pass a new onClose at each render without restarting the timer.
  const close = useEffectEvent(() => onClose());
  useEffect(() => {
    if (!visible || closeAfter === undefined) return;
    const timer = setTimeout(() => close(), closeAfter);
    return () => clearTimeout(timer);
  }, [visible, closeAfter]);

  return {
    ...scan,

    read(content: string) {
      const serial = content.trim();
      // A code with nothing but blanks fails at once and sets no serial.
      change(serial ? { serial } : { stage: 'failed' });
    },
    // Starts with "" rather than null, which would mean that the camera is looking.
    type: () => setScan({ ...looking(), serial: '', typing: true }),
    edit: (serial: string) => change({ serial }),
    rescan: () => setScan(looking()),

    async connect() {
      const serial = (scan.serial ?? '').trim();
      if (serial.length < SERIAL_NUMBER_LENGTH) {
        showAppWarningToastV2(t('t_home_qr_scan_sn_short'));
        return;
      }
      // A second press replaces the attempt before it.
      attempt.current?.abort();
      attempt.current = new AbortController();
      const { signal } = attempt.current;
      const onStageChange = (stage: RobotConnectStage) => {
        // After a cancel the old attempt may still end with false; without this check it would
        // turn "idle" into "failed".
        if (!signal.aborted) change({ stage });
      };
      onStageChange('connecting_wifi');
      // A rejection counts as not reached, so the stage cannot stay at connecting.
      const reached = await onConnect(serial, { onStageChange, signal }).catch(() => false);
      onStageChange(reached ? 'success' : 'failed');
    },
    /** The number stays on show. */
    cancel: () => {
      attempt.current?.abort();
      change({ stage: 'idle' });
    },
    leave: () => {
      attempt.current?.abort();
      change({ closing: true });
    },
  };
}
