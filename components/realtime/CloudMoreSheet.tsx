/*
 * Puts the map, task and clean record screens ahead of the other functions in one dialog, for the
 * robot in use. Choosing a screen closes the sheet and hands over to its route. The locating
 * dialog stands beside the sheet and is opened through a ref.
 */
import type { Href } from 'expo-router';
import { useRef } from 'react';
import type { SheetFunction } from '@/components/more-functions/FunctionSheet';
import { functionDrawings } from '@/components/more-functions/function-drawings';
import {
  LocatingDialog,
  type LocatingDialogHandle,
} from '@/components/more-functions/LocatingDialog';
import { MoreFuncDialog } from '@/components/more-functions/MoreFuncDialog';
import { useHandOver } from '@/components/shell/use-hand-over';
import { useRobotStore } from '@/stores';
import type { MoreSheetProps } from './mode';

/** The ways to the current robot's other screens, and what else it can be told. */
export function CloudMoreSheet({ visible, onClose }: MoreSheetProps) {
  // Also of one that has just dropped out.
  const robotId = useRobotStore(({ usedRobotId }) => usedRobotId);
  // Null until the dialog has mounted, hence the optional call below.
  const locating = useRef<LocatingDialogHandle>(null);
  const [handOver] = useHandOver();
  // Returns the press handler, so nothing opens while the list is built. The sheet is told to
  // close before the route is handed over.
  const open = (href: Href) => () => {
    onClose();
    handOver(href);
  };
  // Only the record route is given the robot's id.
  const screens: SheetFunction[] = [
    {
      key: 'mapManage',
      labelKey: 't_map_manage',
      drawing: functionDrawings.maps,
      onPress: open('/map-manage'),
    },
    {
      key: 'taskManage',
      labelKey: 't_task_manage',
      drawing: functionDrawings.tasks,
      onPress: open('/task-manage'),
    },
    {
      key: 'cleanRecord',
      labelKey: 't_clean_record',
      drawing: functionDrawings.records,
      onPress: open({ pathname: '/clean-record', params: { id: robotId } }),
    },
  ];
  return (
    <>
      <MoreFuncDialog
        robotId={robotId}
        visible={visible}
        onClose={onClose}
        onOpenLocatingDialog={(to) => locating.current?.open(to)}
        first={screens}
      />
      <LocatingDialog ref={locating} robotId={robotId} />
    </>
  );
}
