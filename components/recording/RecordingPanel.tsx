import { type ComponentProps, memo, type ReactNode, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { MapPanel } from '@/components/map-scene/MapPanel';
import { RemoteControlTool } from '@/components/remote-control/RemoteControlTool';
import { RobotFollow } from '@/components/remote-control/RobotFollow';
import { isOtherRobot, useRobotNow } from '@/components/robot/known';
import { toolButtonLooks } from '@/components/widgets/ToolButton';
import { getLiveOverlayStore, type LiveOverlayScope } from '@/src/skiav1/scene/live-overlay-store';
import { Cards, usePageHeight } from './Cards';

interface RecordingPanelProps extends ComponentProps<typeof MapPanel> {
  scope: LiveOverlayScope;
  /** The robot that records; no other one is driven here. */
  robotId: string;
  /** Cards at the top of the map. */
  children: ReactNode;
}

/** The map under the robot that records, and what drives it. */
export function RecordingPanel({ scope, robotId, children, ...panel }: RecordingPanelProps) {
  const [cardsFoot, setCardsFoot] = useState(0);
  const { isFlat } = usePageHeight();
  const isOther = isOtherRobot(
    useRobotNow(scope, ({ id }) => id),
    robotId,
  );
  const { run } = panel.scene;
  // Nobody hears any more where ours is, and the other one is not on this map.
  useEffect(
    () =>
      run(() =>
        getLiveOverlayStore(scope).setState({
          visible: !isOther,
          ...(isOther && { robots: [], robotsById: new Map() }),
        }),
      ),
    [run, scope, isOther],
  );
  return (
    <MapPanel {...panel} isCardBelow coveredHead={cardsFoot}>
      <Cards onFoot={setCardsFoot}>{children}</Cards>
      <Tools scope={scope} robotId={robotId} coveredHead={isFlat ? 0 : cardsFoot} isFlat={isFlat} />
    </MapPanel>
  );
}

interface ToolsProps extends Pick<RecordingPanelProps, 'scope' | 'robotId'> {
  /** How far down the cards reach over the joystick, in px from the top of the map. */
  coveredHead: number;
  /** The cards stand beside the joystick. */
  isFlat: boolean;
}

const Tools = memo(({ scope, robotId, coveredHead, isFlat }: ToolsProps) => (
  <RemoteControlTool
    scope={scope}
    robotId={robotId}
    buttonStyle={toolButtonLooks.button}
    activeButtonStyle={toolButtonLooks.on}
    disabledButtonStyle={toolButtonLooks.disabled}
    panelContainerStyle={[
      StyleSheet.absoluteFill,
      { top: coveredHead },
      isFlat && styles.besideCards,
    ]}
  >
    {({ remoteToggleButton, remotePanel }) => (
      <>
        {remotePanel}
        <View style={styles.rail}>
          <RobotFollow scope={scope} coveredHead={coveredHead} />
          {remoteToggleButton}
          <View style={styles.foot} />
        </View>
      </>
    )}
  </RemoteControlTool>
));

const styles = StyleSheet.create({
  // Beside the joystick: a split screen has no room above it.
  rail: {
    position: 'absolute',
    top: 8,
    right: 12,
    bottom: 0,
    justifyContent: 'flex-end',
    gap: 10,
    pointerEvents: 'box-none',
  },
  // Gives way on a low map.
  foot: { flexShrink: 1, height: 102, pointerEvents: 'none' },
  besideCards: { right: 56, left: '41%' },
});
