import { type ComponentProps, memo, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { MapPanel } from '@/components/map-scene/MapPanel';
import { RemoteControlTool } from '@/components/remote-control/RemoteControlTool';
import { RobotFollow } from '@/components/remote-control/RobotFollow';
import { toolButtonLooks } from '@/components/widgets/ToolButton';
import type { LiveOverlayScope } from '@/src/skiav1/scene/live-overlay-store';

interface RecordingPanelProps extends ComponentProps<typeof MapPanel> {
  scope: LiveOverlayScope;
  /** The robot that records; no other one is driven here. */
  robotId: string;
  /** Cards at the top of the map. */
  children: ReactNode;
}

/** The map under the robot that records, and what drives it. */
export const RecordingPanel = ({ scope, robotId, children, ...panel }: RecordingPanelProps) => (
  <MapPanel {...panel} isCardBelow>
    {children}
    <Tools scope={scope} robotId={robotId} />
  </MapPanel>
);

/** The rail stands above the joystick, so that they never cover each other. */
const Tools = memo(({ scope, robotId }: Pick<RecordingPanelProps, 'scope' | 'robotId'>) => (
  <RemoteControlTool
    scope={scope}
    robotId={robotId}
    buttonStyle={toolButtonLooks.button}
    activeButtonStyle={toolButtonLooks.on}
    disabledButtonStyle={toolButtonLooks.disabled}
    panelContainerStyle={styles.joystick}
  >
    {({ remoteToggleButton, remotePanel }) => (
      <View style={styles.tools}>
        <View style={[styles.rail, !remotePanel && styles.alone]}>
          <RobotFollow scope={scope} />
          {remoteToggleButton}
        </View>
        {remotePanel}
      </View>
    )}
  </RemoteControlTool>
));

const styles = StyleSheet.create({
  tools: { ...StyleSheet.absoluteFill, justifyContent: 'flex-end', pointerEvents: 'box-none' },
  rail: { alignSelf: 'flex-end', marginRight: 12, gap: 10, pointerEvents: 'box-none' },
  alone: { marginBottom: 112 },
  joystick: { width: 300, alignSelf: 'center' },
});
