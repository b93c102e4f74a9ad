import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { MapPanel } from '@/components/map-scene/MapPanel';
import { CommonPage } from '@/components/page/CommonPage';
import { SwipeBack } from '@/components/shell/SwipeBack';
import { useHandOver } from '@/components/shell/use-hand-over';
import { colors } from '@/components/theme/colors';
import type { RealtimeMode } from './mode';
import { RealtimeHeader } from './RealtimeHeader';
import { RealtimeInfoSection } from './RealtimeInfoSection';
import { RobotControls, ToolRail } from './RobotControls';

/** A robot that is looked at, and not commanded. */
interface WatchedRobot {
  id: string;
  name: string;
  mapName: string;
}

interface RealtimeScreenProps {
  mode: RealtimeMode;
  /** In the place of the current robot. */
  watched?: WatchedRobot;
}

/** A robot live on its map, with all that it can be told there. */
export function RealtimeScreen({ mode, watched }: RealtimeScreenProps) {
  const robotName = mode.useRobotName();
  const mapName = mode.useMapName();
  const { mapName: shownMapName, ...map } = mode.useLiveMap(watched?.id);
  const { openAlarms, MoreSheet } = mode;
  const [isMoreOpen, setMoreOpen] = useState(false);
  const [handOver] = useHandOver();
  return (
    <CommonPage backgroundColor={colors.ground} dismissKeyboardOnPress={false}>
      {/* Else a finger that moves the map, or the joystick, leaves the page. */}
      <SwipeBack enabled={false} />
      <RealtimeHeader
        robotName={watched ? watched.name : robotName}
        mapName={watched ? (shownMapName ?? watched.mapName) : mapName}
        onPressAlarm={openAlarms && (() => handOver(async () => () => openAlarms(watched)))}
        onPressMore={watched ? undefined : () => setMoreOpen(true)}
      />
      <RealtimeInfoSection mode={mode} watchedId={watched?.id} />
      <View style={styles.map}>
        <MapPanel {...map} isCardBelow>
          {watched ? <ToolRail scope={mode.scope} /> : <RobotControls mode={mode} />}
        </MapPanel>
      </View>
      {!watched && <MoreSheet visible={isMoreOpen} onClose={() => setMoreOpen(false)} />}
    </CommonPage>
  );
}

const styles = StyleSheet.create({ map: { flex: 1, minHeight: 0, marginTop: 8 } });
