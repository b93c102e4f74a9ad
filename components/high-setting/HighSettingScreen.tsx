/*
 * Draws the rows that rowsFor gives for this robot and sends each press where its kind belongs: a
 * switch to turn, a page to the navigation, the rest to a dialog. Parameter changes meet in write,
 * which sends the keys to one module and puts them into the shared values once they were accepted.
 * The elevator vendor is no parameter and has its own way through chooseVendor. One state, opened,
 * serves all the dialogs, so no two of them are visible together.
 */
import { Fragment, useState } from 'react';
import { type ElevatorManufacturer, setRobotManufacturerApi } from '@/api/elevator';
import type { RobotParamModule } from '@/api/params';
import { useAppCover } from '@/components/page/use-app-cover';
import { TimeWheelPickerSheet } from '@/components/pickers/TimeWheelPickerSheet';
import {
  SettingDivider,
  SettingGroup,
  SettingToggleRow,
  SettingUnreadRow,
} from '@/components/robot-settings/rows';
import { SettingPage } from '@/components/robot-settings/SettingPage';
import { useChanges } from '@/components/robot-settings/use-changes';
import { isWorking } from '@/components/robot-settings/working';
import { useHandOver } from '@/components/shell/use-hand-over';
import { RowSpinner, ValueRow } from '@/components/widgets/ListRow';
import { ROBOT_MODULES_CONFIG } from '@/config/robot-states';
import type { Order } from '@/lib/order';
import { resolveI18nText, useAppTranslation } from '@/locales';
import { useRobotStore } from '@/stores';
import { showAppAlert } from '@/stores/feedback/alert';
import { showAppInfoToastV2 } from '@/stores/feedback/toasts';
import { ChoiceDialog } from './ChoiceDialog';
import { type HubRow, rowsFor, type SwitchRow, wordsFor } from './hub-rows';
import { useRouterRefreshOldPage } from './refresh';
import { useHub } from './use-hub';
import { SAVED } from './use-robot-module';
import { forShownRobot } from './use-shown-robot';
import { WaitingTimeDialog } from './WaitingTimeDialog';

/** All settings of a robot: some are changed here, the others on pages of their own. */
export const HighSettingScreen = forShownRobot(({ robot }) => {
  const { t } = useAppTranslation();
  const [handOver] = useHandOver();
  const { port, modules, readFailed, positions, vendors, vendor, ...hub } = useHub(robot);
  const { values, state, put } = modules;
  // Lets the pages below put values they saved or read into the ones shown here, without another
  // request.
  useRouterRefreshOldPage(robot.id, put);

  const { change, isPending } = useChanges('cloud');
  // Covers the app for changes that run under the name 'parameter'. The vendor and the waiting
  // time use names of their own, and their dialogs stay in view instead.
  useAppCover(isPending('parameter'));
  /** Whose dialog is open, or was the last one. */
  const [opened, setOpened] = useState<{ row?: HubRow; visible: boolean }>({ visible: false });
  const { row } = opened;
  /** Another one may have been opened since. */
  const close = () => setOpened((held) => (held.row === row ? { row, visible: false } : held));
  // The row is kept after closing, so a dialog doesn't lose its choices on its way out. Whether it
  // is open therefore takes both the flag and the kind.
  const isOpen = (kind: HubRow['kind']) => opened.visible && row?.kind === kind;

  // Tells whether the change was accepted, so that a caller can keep its dialog open otherwise.
  // Without a robot id it sends nothing and gives false. The keys reach the shown values after
  // success alone; for a change whose outcome is unclear, readAgain can ask the module itself.
  const write = async (module: number, keys: RobotParamModule, name = 'parameter') => {
    const send = (order: Order) => port.write(module, keys, order);
    // The app is covered no longer than the change itself takes.
    const readAgain = () => void modules.readAgain(module);
    const isDone = !!robot.id && (await change(name, send, SAVED, readAgain));
    if (isDone) put(keys);
    return isDone;
  };

  // False and 0 are values like others; just null and undefined count as missing.
  const isMissing = (key: string) => (values[key] ?? null) === null;
  // A module that nobody has asked for yet counts as loading. Without a robot id nothing will be
  // read, so no row waits for it.
  const isLoading = ({ module }: Pick<SwitchRow, 'module'>) =>
    !!robot.id && ['unread', 'loading'].includes(state(module));
  const isUnread = ({ module }: Pick<SwitchRow, 'module'>) => state(module) === 'failed';
  // Takes the position the user sees and stores on !== inverted. For System restart, which is
  // inverted, off gives false !== true, so closeReboot: true is sent. A running task stops it
  // first, then a parameter the robot doesn't know, and the question comes last.
  const turn = ({ key, module, inverted = false, question }: SwitchRow, on: boolean) => {
    if (!robot.id) return;
    // Its record changes with each status, which needs no new drawing here.
    const isBusy = () => isWorking(useRobotStore.getState().robotInfo);
    if (isBusy()) return;
    if (isMissing(key)) return showAppInfoToastV2(t('t_robot_version_low'));
    const send = () => write(module, { [key]: on !== inverted });
    if (!question) return send();
    showAppAlert({
      message: question,
      actions: [
        {
          key: 'confirm',
          label: 't_text_common_confirm',
          variant: 'primary',
          // Meanwhile it may have begun a task.
          onPress: () => !isBusy() && send(),
        },
        { key: 'cancel', label: 't_text_common_cancel', variant: 'neutral' },
      ],
    });
  };

  // The list stays open until the vendor is accepted, so after a refusal the user can choose again
  // at once.
  const chooseVendor = async (manufacturerId: ElevatorManufacturer['manufacturerId']) => {
    if (!robot.id) return close();
    const send = async (order: Order) => {
      const answer = await setRobotManufacturerApi({ robotId: robot.id, manufacturerId }, order);
      // With data it is done, whatever the code.
      return answer.data ? { ...answer, code: 200 } : answer;
    };
    // Reads the vendor again through hub.readVendor when the outcome has to be asked for.
    if (!(await change('vendor', send, undefined, hub.readVendor))) return;
    hub.setVendor(vendors.find((each) => each.manufacturerId === manufacturerId));
    close();
  };

  // What stands at the right of a row. A vendor that is undefined isn't known yet and gets here
  // while its change is pending; otherwise the row offers to read it. Without a name the robot's
  // own robotManufacturer parameter is shown, and a dash if that is missing too.
  const wordsOf = (row: HubRow) => {
    if (row.kind === 'vendor') {
      if (vendor === undefined) return <RowSpinner />;
      return vendor?.manufacturerName ?? String(values.robotManufacturer ?? '—');
    }
    // A page row borrows its value from the parameter in shows, and has none without it. If that
    // module failed, '--' stands there and the page can still be opened.
    const shown = row.kind === 'page' ? row.shows : row;
    if (!shown) return undefined;
    if (isLoading(shown)) return <RowSpinner />;
    return isUnread(shown) ? '--' : resolveI18nText(wordsFor(shown.key, values[shown.key]), t);
  };

  // The order of the cases matters: a row whose own module failed offers to read again, whatever
  // its kind, before its value is looked at. The switch's value undoes what turn stores:
  // closeReboot: true with inverted gives true !== true, which is off.
  return (
    <>
      <SettingPage title={t('t_advanced_setting')}>
        {rowsFor({ ...robot, values, positions }).map((rows) => (
          <SettingGroup key={rows[0]?.label}>
            {rows.map((row, index) => (
              <Fragment key={row.label}>
                {index > 0 && <SettingDivider />}
                {'module' in row && isUnread(row) ? (
                  <SettingUnreadRow title={t(row.label)} onRead={readFailed} />
                ) : row.kind === 'vendor' && vendor === undefined && !isPending('vendor') ? (
                  <SettingUnreadRow title={t(row.label)} onRead={hub.readVendor} />
                ) : row.kind === 'switch' ? (
                  <SettingToggleRow
                    title={t(row.label)}
                    value={!!values[row.key] !== !!row.inverted}
                    pending={isLoading(row)}
                    onChange={(on) => turn(row, on)}
                  />
                ) : (
                  <ValueRow
                    label={t(row.label)}
                    value={wordsOf(row)}
                    onPress={() =>
                      row.kind === 'page' ? handOver(row.href) : setOpened({ row, visible: true })
                    }
                  />
                )}
              </Fragment>
            ))}
          </SettingGroup>
        ))}
      </SettingPage>
      <ChoiceDialog
        visible={isOpen('choice')}
        choices={
          row?.kind === 'choice'
            ? row.choices.map(({ value, label }) => ({ value, label: resolveI18nText(label, t) }))
            : []
        }
        onChoose={(value) => {
          // Closes before writing, since the cover takes over from here. A refusal doesn't bring
          // the dialog back.
          close();
          if (row?.kind === 'choice') write(row.module, { [row.key]: value });
        }}
        onClose={close}
      />
      <ChoiceDialog
        visible={isOpen('vendor')}
        choices={vendors.map(({ manufacturerId, manufacturerName }) => ({
          value: manufacturerId,
          label: manufacturerName,
        }))}
        onChoose={chooseVendor}
        onClose={close}
      />
      <TimeWheelPickerSheet
        visible={isOpen('time')}
        title=""
        value={String(values.rebootCron ?? '00:00:00')}
        showSecond
        onConfirm={(rebootCron) => write(ROBOT_MODULES_CONFIG.ROBOT_CONFIG, { rebootCron })}
        onClose={close}
      />
      <WaitingTimeDialog
        visible={isOpen('waiting')}
        value={values.exceptionWaitSeconds}
        onSave={async (exceptionWaitSeconds) => {
          const keys = { exceptionWaitSeconds };
          // Closes after success alone, so a time that was refused stays in the dialog.
          if (await write(ROBOT_MODULES_CONFIG.ROBOT_CONFIG, keys, 'waiting')) close();
        }}
        onClose={close}
      />
    </>
  );
});
