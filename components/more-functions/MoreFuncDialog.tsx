/*
 * Draws the sheet of functions for the user's current robot and turns a press into another screen,
 * a question or a command. The robot's record is read from the store at the moment of the press.
 * Ways to other screens and the relocalisation close the sheet and go through the hand-over, while
 * the emergency stop reset keeps it open until the command is accepted or an obstacle is found.
 * Both commands fix their addressee before they ask, so that a late yes still belongs to the robot
 * that was meant.
 */
import type { Href } from 'expo-router';
import { robotEmergencyStopApi } from '@/api/robot';
import { isAccepted } from '@/components/page/answers';
import { type Addressee, addressee, canBeTold, command } from '@/components/robot/command';
import type { DeviceInfoRouteItem } from '@/components/shell/route-items';
import { useHandOver } from '@/components/shell/use-hand-over';
import { writeRecordParam } from '@/lib/route-record';
import { useSingleFlight } from '@/lib/use-single-flight';
import { useAppTranslation } from '@/locales';
import { useRobotStore } from '@/stores';
import { confirmAppAlert } from '@/stores/feedback/alert';
import { showAppInfoToastV2 } from '@/stores/feedback/toasts';
import { resetObstacle } from './emergency-stop';
import { FunctionSheet, type SheetFunction } from './FunctionSheet';
import { functionDrawings } from './function-drawings';

interface MoreFuncDialogProps {
  /** Of the current robot, where its screen knows it before the robot has reported. */
  robotId?: string;
  visible: boolean;
  onClose: () => void;
  /** Once the user has agreed to relocalise the robot. */
  onOpenLocatingDialog: (to: Addressee) => void;
  /** Stand before the functions that every such sheet has. */
  first?: readonly SheetFunction[];
}

/** What can be done with the user's current robot over the fleet server. */
export function MoreFuncDialog({
  robotId,
  visible,
  onClose,
  onOpenLocatingDialog,
  first = [],
}: MoreFuncDialogProps) {
  const { t } = useAppTranslation();
  const [handOver] = useHandOver();
  const canReset = useRobotStore(
    ({ robotInfo }) => robotInfo?.robotFeature?.controllingEmergencyStopEnabled === true,
  );

  // The robot of the press: its record changes with each status, which needs no new drawing here.
  const recordNow = () => useRobotStore.getState().robotInfo;
  // The store wins; the prop only covers the time before the first report, when there is no
  // record.
  const idNow = () => recordNow()?.id ?? robotId;

  function open(href: Href) {
    onClose();
    handOver(href);
  }

  function openDevice() {
    const robot = recordNow();
    // Without a record there is nothing to hand on: the press does nothing, and the sheet stays,
    // since `open` is what closes it.
    if (!robot) return;
    const item: DeviceInfoRouteItem = {
      ...robot,
      deviceId: robot.id,
      deviceSN: robot.sn,
      useStatus: 1,
    };
    open({ pathname: '/all-device/device-info', params: { item: writeRecordParam(item) } });
  }

  const locate = () =>
    handOver(async (ask) => {
      // Taken before the question: if 101 gives way to 102 while it is open, the yes still carries
      // 101.
      const to = addressee('cloud', idNow());
      onClose();
      // Ends here with the sheet already closed and no question asked.
      if (!canBeTold('cloud', 'place')) return;
      const title = 't_after_location_init_sure_to_continue_use';
      if (await ask({ title })) return () => onOpenLocatingDialog(to);
    });

  const [resetStop, resetting] = useSingleFlight(async () => {
    const to = addressee('cloud', idNow());
    // A function rather than a value: called here before the question, and given to `command` so
    // that the record is looked at again after the yes.
    const refuses = () => resetObstacle(recordNow());
    const obstacle = refuses();
    if (obstacle) {
      onClose();
      return showAppInfoToastV2(t(obstacle));
    }
    const isSure = await confirmAppAlert({
      title: 't_emergency_stop_reset',
      message: 't_emergency_stop_reset_from_afar',
      danger: true,
    });
    if (!isSure) return;
    const request = command(
      to,
      'set',
      (order) => robotEmergencyStopApi({ robotId: to.id, emergencyType: 2 }, order),
      // Meanwhile somebody may have begun to push it by hand.
      { refuses },
    );
    // After a refusal the sheet stays open, so the user can press again.
    if (!(await isAccepted(request))) return;
    onClose();
    // The same request awaited again for its message; nothing is sent twice.
    const { message } = await request;
    showAppInfoToastV2(message || t('t_reset_success'));
  });

  const functions: SheetFunction[] = [
    ...first,
    {
      key: 'device_maintain',
      labelKey: 't_device_maintain',
      drawing: functionDrawings.maintenance,
      onPress: () => open({ pathname: '/device-material', params: { id: idNow() } }),
    },
    {
      key: 'myDevice',
      labelKey: 't_my_device',
      drawing: functionDrawings.device,
      onPress: openDevice,
    },
    {
      key: 'localization',
      labelKey: 't_positioning_initialization',
      drawing: functionDrawings.locating,
      onPress: locate,
    },
    {
      key: 'high_setting',
      labelKey: 't_advanced_setting',
      drawing: functionDrawings.settings,
      onPress: () => open({ pathname: '/highSetting', params: { id: idNow() } }),
    },
  ];
  // The list is built anew with each drawing, so this push can't add the entry a second time.
  if (canReset) {
    functions.push({
      key: 'emergency_stop_reset',
      labelKey: 't_emergency_stop_reset',
      drawing: functionDrawings.stopReset,
      busy: resetting,
      onPress: resetStop,
    });
  }
  return <FunctionSheet visible={visible} onClose={onClose} functions={functions} />;
}
