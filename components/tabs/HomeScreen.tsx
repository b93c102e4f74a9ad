/*
 * Shows the current robot with its tiles, or in their place a panel for loading, failure or having
 * none. `useCurrentRobot` brings the server's answer and the state of the question, and
 * `useHomeRobot` turns it into the robot to show, whose id decides what is drawn. The sheet of
 * further functions and the locating dialog get the same id, and the sheet opens the dialog
 * through a ref.
 */
import { useRef, useState } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { FormButton } from '@/components/form/FormButton';
import {
  LocatingDialog,
  type LocatingDialogHandle,
} from '@/components/more-functions/LocatingDialog';
import { MoreFuncDialog } from '@/components/more-functions/MoreFuncDialog';
import { CommonPage } from '@/components/page/CommonPage';
import { StatePanel } from '@/components/page/StatePanel';
import { useHandOver } from '@/components/shell/use-hand-over';
import { fading } from '@/components/theme/press';
import { ThemedText } from '@/components/theme/ThemedText';
import { designTokens } from '@/components/theme/tokens';
import { Chevron } from '@/components/widgets/ListRow';
import { Pressable } from '@/components/widgets/Pressable';
import { useAppTranslation } from '@/locales';
import { ReloadControl } from '@/platform/reload-control';
import { EmptyPanel } from './EmptyPanel';
import { NoRobotPicture } from './pictures';
import { RobotCard } from './RobotCard';
import { RobotTiles } from './RobotTiles';
import { useCurrentRobot } from './use-current-robot';
import { useHomeRobot } from './use-home-robot';

/** Where a user who works with a robot begins: that robot, and the ways to its screens. */
export function HomeScreen() {
  const { t } = useAppTranslation();
  const current = useCurrentRobot();
  // `current.robot` is undefined while nobody knows and null when the user has none. The result is
  // an object in both cases, so its `id` is what tells whether there is a robot to show.
  const robot = useHomeRobot(current.robot);
  const [isMoreOpen, setMoreOpen] = useState(false);
  // The sheet says what to locate only at the moment of the tap, so the dialog is opened by a call
  // with that value and not by a prop.
  const locating = useRef<LocatingDialogHandle>(null);
  // Somebody else may have taken the robot meanwhile: the sheet is not to come back with the next one.
  if (isMoreOpen && !robot.id) setMoreOpen(false);
  const [handOver] = useHandOver();
  const openDevices = () => handOver('/all-device');

  // The id is looked at before the state: a robot that a frame has just named gets its card even
  // while the state is still "empty". Without an id, "empty" gets its own panel, while loading and
  // failure go to `StatePanel`. The way to all devices is kept in every case, as a button in the
  // empty panel or as the row on top.
  return (
    <CommonPage edges={['top', 'left', 'right']}>
      <ScrollView
        contentContainerStyle={[designTokens.COLUMN_VIEW_STYLE, styles.page]}
        refreshControl={<ReloadControl refreshing={current.reloading} onReload={current.reload} />}
      >
        {!robot.id && current.state === 'empty' ? (
          <EmptyPanel picture={<NoRobotPicture />} text={t('t_no_devices_have_been_added_yet')}>
            <FormButton title={t('t_all_device')} onPress={async () => openDevices()} />
          </EmptyPanel>
        ) : (
          <>
            <Pressable
              accessibilityRole="button"
              onPress={openDevices}
              style={fading(styles.devices)}
            >
              <ThemedText style={styles.devicesText}>{t('t_all_device')}</ThemedText>
              <Chevron />
            </Pressable>
            {robot.id ? (
              <>
                <RobotCard robot={robot} avatar={current.robot?.avatar} />
                <RobotTiles robotId={robot.id} onMore={() => setMoreOpen(true)} />
              </>
            ) : (
              <StatePanel of={current} />
            )}
          </>
        )}
      </ScrollView>
      <MoreFuncDialog
        robotId={robot.id}
        visible={isMoreOpen}
        onClose={() => setMoreOpen(false)}
        onOpenLocatingDialog={(to) => locating.current?.open(to)}
      />
      <LocatingDialog ref={locating} robotId={robot.id} />
    </CommonPage>
  );
}

/**
 * `flexGrow` lets a short page fill the height of the scroll view, while a longer one can still
 * scroll.
 */
const styles = StyleSheet.create({
  page: { flexGrow: 1, paddingHorizontal: 16, paddingBottom: 16, gap: 12 },
  devices: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
  },
  devicesText: { flexShrink: 1, fontSize: 20, lineHeight: 28, fontWeight: 'bold' },
});
