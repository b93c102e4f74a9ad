import {
  createContext,
  type ReactNode,
  useCallback,
  useContext,
  useEffect,
  useMemo,
  useState,
} from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { MapCovered } from '@/components/map-scene/MapPanel';
import { isAccepted } from '@/components/page/answers';
import { addressee, switchDrive } from '@/components/robot/command';
import { letGo, stay, takeOver, useDrive } from '@/components/robot/in-hand';
import { isOtherRobot, useAttention, useRobotNow } from '@/components/robot/known';
import { haltOf, links, NAV_STATUS, type Scope } from '@/components/robot/links';
import { awaitSwitch } from '@/components/robot/outcome';
import { isStop, type RemoteControlCommand } from '@/components/robot/steering';
import { ROBOT_STATE_CODE } from '@/config/robot-states';
import type { ApiResponse } from '@/lib/client';
import type { Order } from '@/lib/order';
import { useSingleFlight } from '@/lib/use-single-flight';
import { HandleRemote, type JoystickSettings } from './HandleRemote';
import { fitJoystick, getJoystickMetrics, JOYSTICK_SIZE } from './knob';
import { RemoteControlToggleButton, type ToggleLooks } from './RemoteControlToggleButton';

export interface RemoteControlTransport {
  requestRemoteControlMode(isOn: boolean, order: Order): Promise<ApiResponse>;
  /** Drops what can't go at once. */
  sendCommand(command: RemoteControlCommand): void;
}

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
  scope?: Scope;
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
  const robotId = useRobotNow(scope, ({ id }) => id);
  if (isOtherRobot(robotId, ownId)) return props.children(NO_CONTROL);
  return <RobotControl key={robotId} scope={scope} robotId={robotId} {...props} />;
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
  scope: Scope;
  robotId: string;
}

function RobotControl({
  scope,
  robotId,
  disabled = false,
  panelContainerStyle,
  transport: ownTransport,
  handleRemoteProps,
  children,
  ...looks
}: RobotControlProps) {
  const transport = useMemo<RemoteControlTransport>(() => {
    const { switchDrive, steer } = links[scope];
    return {
      requestRemoteControlMode: (isOn, order) => switchDrive(robotId, isOn, order),
      sendCommand: (command) => steer(robotId, command),
      ...ownTransport,
    };
  }, [scope, robotId, ownTransport]);
  const canBegin = useRobotNow(scope, ({ navStatus }) => navStatus === NAV_STATUS.BY_ITSELF);
  const halt = useRobotNow(scope, haltOf);
  const isLive = useRobotNow(scope, ({ sure }) => sure === 'live');
  const isCovered = useContext(MapCovered);
  const { isOn, isEnding } = useDrive(scope);
  useAttention(scope);

  const [toggle, isSwitching] = useSingleFlight(async () => {
    const answer = switchDrive(addressee(scope, robotId), !isOn, (order) =>
      transport.requestRemoteControlMode(!isOn, order),
    );
    await awaitSwitch(isAccepted(answer));
  });
  const busy = isSwitching || isEnding;

  const drive = useCallback(
    (steering: RemoteControlCommand) => {
      if (!isStop(steering)) takeOver(addressee(scope, robotId));
      transport.sendCommand(steering);
    },
    [transport, scope, robotId],
  );

  useEffect(() => stay(addressee(scope, robotId), 'drive'), [scope, robotId]);
  const leave = () => {
    // Also one that was on before he came: nobody else may be there to end it.
    if (isOn) takeOver(addressee(scope, robotId), true);
    letGo(scope);
  };

  const [fittingSize, setFittingSize] = useState(JOYSTICK_SIZE);
  const size = handleRemoteProps?.size ?? fittingSize;
  const joystick = isOn && (
    <HandleRemote
      sendCommand={drive}
      {...handleRemoteProps}
      size={size}
      disabled={busy || halt !== undefined || !isLive || isCovered}
      scope={scope}
    />
  );
  const parts = children({
    remoteEnabled: isOn,
    remoteSwitchBusy: busy,
    remoteToggleButton: (
      <RemoteControlToggleButton
        isOn={isOn}
        disabled={disabled || busy || halt === ROBOT_STATE_CODE.STOP || (!isOn && !canBegin)}
        onPress={toggle}
        onGone={leave}
        onAppEnd={() => letGo(scope)}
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

const styles = StyleSheet.create({
  area: { justifyContent: 'flex-end', pointerEvents: 'box-none' },
  measure: { pointerEvents: 'none' },
});
