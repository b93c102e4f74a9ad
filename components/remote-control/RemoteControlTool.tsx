import {
  createContext,
  type ReactNode,
  useContext,
  useEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { MapCovered } from '@/components/map-scene/MapPanel';
import { isAccepted } from '@/components/page/answers';
import { ROBOT_STATE_CODE } from '@/config/robot-states';
import type { ApiResponse } from '@/lib/client';
import { useSingleFlight } from '@/lib/use-single-flight';
import { STOP } from './drive';
import { HandleRemote, type JoystickSettings } from './HandleRemote';
import { fitJoystick, getJoystickMetrics, JOYSTICK_SIZE } from './knob';
import { leaveRobot, stayWithRobot } from './left-robot';
import { RemoteControlToggleButton, type ToggleLooks } from './RemoteControlToggleButton';
import {
  isOtherRobot,
  NAV_STATUS,
  type RemoteControlTransport,
  type RobotLink,
  robotLinks,
  useIsHeld,
} from './robot-link';

/** For the screen to lay out. */
export interface RemoteControlToolRenderProps {
  remoteEnabled: boolean;
  /** Remote control is being switched. */
  remoteSwitchBusy: boolean;
  remoteToggleButton: ReactNode;
  /** The joystick; null while remote control is off. */
  remotePanel: ReactNode;
}

interface RemoteControlToolProps extends ToggleLooks {
  /** Over the fleet server, or on the robot's own network. */
  scope?: keyof typeof robotLinks;
  /** The robot that the screen is about; while another one is the current one, it can't be driven. */
  robotId?: string;
  /** Remote control can't be switched. */
  disabled?: boolean;
  /** Of the area at whose foot the joystick stands; in a small one it shrinks. */
  panelContainerStyle?: StyleProp<ViewStyle>;
  /** In the place of the scope's own. */
  transport?: Partial<RemoteControlTransport>;
  handleRemoteProps?: JoystickSettings;
  children(parts: RemoteControlToolRenderProps): ReactNode;
}

/**
 * Remote control of the current robot: a toggle, and a joystick that stops the robot however a drive
 * ends. With another robot it ends as if the screen had closed, and begins anew.
 */
export function RemoteControlTool({
  scope = 'locale',
  robotId: ownId,
  ...props
}: RemoteControlToolProps) {
  const link = robotLinks[scope];
  const robotId = link.useRobotId();
  if (isOtherRobot(robotId, ownId)) return props.children(NO_CONTROL);
  return <RobotControl key={robotId} link={link} robotId={robotId} {...props} />;
}

const NO_CONTROL: RemoteControlToolRenderProps = {
  remoteEnabled: false,
  remoteSwitchBusy: false,
  remoteToggleButton: null,
  remotePanel: null,
};

/** How much of a map's foot the joystick covers, in px. */
export const CoveredHeight = createContext(0);

interface RobotControlProps extends Omit<RemoteControlToolProps, 'scope' | 'robotId'> {
  link: RobotLink;
  robotId: string;
}

function RobotControl({
  link,
  robotId,
  disabled = false,
  panelContainerStyle,
  transport: ownTransport,
  handleRemoteProps,
  children,
  ...looks
}: RobotControlProps) {
  const transport = useMemo(
    () => ({ ...link.createTransport(robotId), ...ownTransport }),
    [link, robotId, ownTransport],
  );
  const navStatus = link.useNavStatus();
  const halt = link.useHalt();
  const isHeld = useIsHeld(link, robotId);
  const heardIn = link.useHeardIn();
  const isCovered = useContext(MapCovered);
  const isReported = navStatus === NAV_STATUS.REMOTE;
  /**
   * What was switched last, until the robot reports the same, or anything after a gap: from then on its
   * reports decide.
   */
  const [switched, setSwitched] = useState<{ isOn: boolean; gaps: number } | null>(null);
  const keep = (isOn: boolean) => setSwitched({ isOn, gaps: link.channel.gaps });
  if (switched && (switched.isOn === isReported || switched.gaps < heardIn)) setSwitched(null);
  const isOn = switched?.isOn ?? isReported;

  const switchingOn = useRef<Promise<ApiResponse>>(undefined);
  const [toggle, isSwitching] = useSingleFlight(async () => {
    const answer = link.sendIfUsed(robotId, () => transport.requestRemoteControlMode(!isOn));
    switchingOn.current = isOn ? undefined : answer;
    if (await isAccepted(answer)) keep(!isOn);
    switchingOn.current = undefined;
  });

  /** The app may come back before the robot has heard that it was left. */
  const [leaving, setLeaving] = useState(0);
  const busy = isSwitching || leaving > 0;

  const leave = async () => {
    const ask = link.remember(robotId);
    const isStillDue = async () => {
      const robot = await ask();
      return robot !== null && (robot.navStatus ?? NAV_STATUS.REMOTE) === NAV_STATUS.REMOTE;
    };
    // Where it is on nothing waits: an app in the background may be frozen at once.
    if (!isOn && !(await hasBegun(switchingOn.current))) return;
    setLeaving((count) => count + 1);
    const isOff = await leaveRobot(link, robotId, isStillDue, (isLate) => {
      // It may not have heard that of the joystick, either.
      if (isLate) transport.sendCommand(STOP);
      return transport.requestRemoteControlMode(false);
    });
    if (isOff) keep(false);
    setLeaving((count) => count - 1);
  };

  useEffect(() => {
    if (isOn) stayWithRobot(robotId);
  }, [isOn, robotId]);

  const [fittingSize, setFittingSize] = useState(JOYSTICK_SIZE);
  const size = handleRemoteProps?.size ?? fittingSize;
  const joystick = isOn && (
    <HandleRemote
      sendCommand={transport.sendCommand}
      {...handleRemoteProps}
      size={size}
      disabled={busy || halt !== undefined || !isHeld || isCovered}
      link={link}
    />
  );
  const parts = children({
    remoteEnabled: isOn,
    remoteSwitchBusy: busy,
    remoteToggleButton: (
      <RemoteControlToggleButton
        isOn={isOn}
        disabled={
          disabled ||
          busy ||
          halt === ROBOT_STATE_CODE.STOP ||
          (!isOn && navStatus !== NAV_STATUS.BY_ITSELF)
        }
        onPress={toggle}
        onGone={leave}
        {...looks}
      />
    ),
    remotePanel:
      joystick && panelContainerStyle ? (
        <View style={[panelContainerStyle, styles.area]}>{joystick}</View>
      ) : (
        joystick || null
      ),
  });
  return (
    <CoveredHeight value={isOn ? getJoystickMetrics(size).height : 0}>
      {/* Known before the joystick comes up. */}
      {panelContainerStyle && (
        <View
          onLayout={({ nativeEvent }) => setFittingSize(fitJoystick(nativeEvent.layout))}
          style={[panelContainerStyle, styles.measure]}
        />
      )}
      {parts}
    </CoveredHeight>
  );
}

async function hasBegun(switchingOn?: Promise<ApiResponse>) {
  try {
    return (await switchingOn)?.code === 200;
  } catch {
    // Without an answer it may be on all the same.
    return true;
  }
}

const styles = StyleSheet.create({
  area: { justifyContent: 'flex-end', pointerEvents: 'box-none' },
  measure: { pointerEvents: 'none' },
});
