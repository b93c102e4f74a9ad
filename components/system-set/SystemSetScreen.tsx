/*
 * Shows the robot's settings in sections and carries each change to the robot. Values meet in one
 * settings object from three sources: the modules read through systemPort, the realtime state in
 * the store, and usePlace for the time zone and the elevator vendor. A change goes through submit,
 * which may refuse it, then send, which picks the request, then follow, which brings the row up to
 * date. Until the first read of the modules has ended a loading view takes the place of all
 * sections; after that, each row shows its own pending or failed state.
 */
import { Fragment, useEffect, useRef, useState } from 'react';
import { robotPort } from '@/api-locale/params';
import { robotControl, setElevatorManufacturer, setTimeZone } from '@/api-locale/robot';
import type { ParameterPort } from '@/components/robot-settings/port';
import {
  SettingDivider,
  SettingGroup,
  SettingLoadingView,
  SettingUnreadRow,
} from '@/components/robot-settings/rows';
import { SettingPage, SettingWindow } from '@/components/robot-settings/SettingPage';
import { useChanges } from '@/components/robot-settings/use-changes';
import { useModules } from '@/components/robot-settings/use-modules';
import { SwipeBack } from '@/components/shell/SwipeBack';
import { getRobotConfigManage } from '@/config/robots/models';
import type { ApiResponse } from '@/lib/client';
import type { Order } from '@/lib/order';
import { wordsOf } from '@/lib/values';
import { useAppTranslation } from '@/locales';
import { confirmAppAlert } from '@/stores/feedback/alert';
import { dismissAppToastV2ByChannel, showAppWarningToastV2 } from '@/stores/feedback/toasts';
import { useFeatureFlag, useLocaleRobotStore } from '@/stores/locale';
import { PlanWidthSection } from './PlanWidthSection';
import {
  SectionTitle,
  SettingActionRow,
  SettingChoiceRow,
  SettingInputRow,
  SettingToggleRow,
} from './rows';
import { buildSettingSections, type SettingItem } from './sections';
import {
  DUST_PUSH_OPTIONS,
  getMovementSpeedOptions,
  getRequiredModuleTypes,
  getReturnTimeOptions,
  getToggleConfirmContent,
  isValidRestartTime,
  moduleOf,
  ownParams,
  paramsFor,
  readSettings,
  SETTING_SUBMIT_RULES,
  type SettingKey,
  type SystemSettingState,
  TIME_ZONE_OPTIONS,
} from './settings';
import { usePlace } from './use-place';

/** How the robot works; each change is written at once. */
export function SystemSetScreen() {
  const { t } = useAppTranslation();
  const model = useLocaleRobotStore(({ baseInfo }) => baseInfo.robotModel);
  const featureFlag = useLocaleRobotStore(({ realtime }) => realtime.featureFlag);
  const ebaControl = useLocaleRobotStore(({ realtime }) => !!realtime.chassisStatus?.ebaControl);
  const place = usePlace(useFeatureFlag('ELEVATOR_VENDOR_SWITCH_SUPPORT'));
  const { modules, isLoading, readFailed } = useSystemModules(
    getRequiredModuleTypes(model, featureFlag),
  );
  const { change, isPending } = useChanges('locale');
  const [showsWidths, setShowsWidths] = useState(false);

  // The spread has to stay first: the entries below it replace whatever readSettings gives for the
  // same keys.
  const settings: SystemSettingState = {
    ...readSettings(modules.values),
    // The robot itself says whether it is on, also after a change.
    remoteObstacleAvoidance: ebaControl,
    timeZone: place.timeZone,
    elevatorManufacturerId: place.vendor,
  };
  const sections = buildSettingSections({
    movementSpeedOptions: getMovementSpeedOptions(model),
    returnTimeOptions: getReturnTimeOptions(t),
    dustPushTimingReturnOptions: DUST_PUSH_OPTIONS,
    timeZoneOptions: TIME_ZONE_OPTIONS,
    elevatorManufacturerOptions: place.vendors,
    scheduledRebootEnabled: settings.scheduledRebootEnabled,
    // With no config for the robot the optional chain yields undefined, so the capability counts
    // as not shown.
    shouldShowCapability: (name) => !!getRobotConfigManage()?.shouldShow(name as never),
    featureFlag,
  });

  // Three keys have requests of their own. Any other key is written as parameters of the module
  // that SETTING_SUBMIT_RULES names for it, so a new module setting needs a rule there but no
  // branch here.
  const send = (key: SettingKey, value: unknown, order: Order): Promise<ApiResponse<unknown>> => {
    const text = String(value);
    if (key === 'remoteObstacleAvoidance') {
      return robotControl({ controlType: 8, useEba: !!value }, order);
    }
    if (key === 'timeZone') return setTimeZone({ timeZoneStr: text }, order);
    if (key === 'elevatorManufacturerId') {
      return setElevatorManufacturer({ manufacturerIdentification: text }, order);
    }
    return robotPort.write(SETTING_SUBMIT_RULES[key].moduleType, paramsFor(key, value), order);
  };
  /** The row shows what the robot then holds, or else this value; without one it shows none. */
  const follow = async (key: SettingKey, value?: unknown) => {
    // These two are held by usePlace and not by a module, so they must branch off before moduleOf
    // is asked.
    if (key === 'timeZone') return place.followTimeZone(wordsOf(value));
    if (key === 'elevatorManufacturerId') return place.followVendor(wordsOf(value));
    const module = moduleOf(key);
    if (module === undefined) return;
    // Without a value there is nothing to put; the module is only read again.
    if (value === undefined) return modules.readAgain(module);
    // Put before the read is awaited, so the new value is in place while the robot is still
    // answering.
    modules.put(paramsFor(key, value));
    await modules.read(module);
  };
  const submit = async (key: SettingKey, value: unknown) => {
    // Taken from the store at the moment of the change, not from the last render, so a task that
    // has started in the meantime still blocks it.
    const { haveTaskRunning } = useLocaleRobotStore.getState().realtime;
    if (SETTING_SUBMIT_RULES[key].blockedByTask && haveTaskRunning) {
      showAppWarningToastV2(t('t_system_set_task_running_blocked'));
      return;
    }
    // Waits for follow before it hands the answer on, so change learns of the success only after
    // the row's value has been brought up to date. An answer with any code but 200 is passed on
    // with nothing followed.
    const sendAndFollow = async (order: Order) => {
      const answer = await send(key, value, order);
      if (answer.code === 200) await follow(key, value);
      return answer;
    };
    const toast = { tone: 'success', text: 't_save_success' } as const;
    // The setting's key also names the change, which is how rowOf finds the pending row. The last
    // argument follows without a value, so it can never put the requested one.
    await change(key, sendAndFollow, toast, () => follow(key));
  };
  // Asks first only where getToggleConfirmContent has a message for this key and direction. If the
  // user declines, nothing is sent, and the toggle stays as it was because its value comes from
  // settings.
  const turn = async (key: SettingKey, on: boolean) => {
    const message = getToggleConfirmContent(key, on);
    if (!message || (await confirmAppAlert({ title: 't_tip', message }))) await submit(key, on);
  };

  // An invalid time ends in a warning and never reaches submit.
  const setRestart = (time: string) => {
    if (isValidRestartTime(time)) submit('restartTime', time);
    else showAppWarningToastV2(t('t_system_set_restart_time_invalid'));
  };

  const rowOf = (item: SettingItem) => {
    const { title } = item;
    if (item.type === 'planWidth') {
      return <SettingActionRow title={title} onPress={() => setShowsWidths(true)} />;
    }
    // A load of usePlace takes precedence over the module's state. A key that has neither counts
    // as ready, since there is nothing to wait for.
    const load = place.loadOf(item.key);
    const module = moduleOf(item.key);
    const state = load?.state ?? (module === undefined ? 'ready' : modules.state(module));
    if (state === 'failed') {
      // A place setting reloads itself alone, while readFailed reads all failed modules, so one
      // press can bring back several rows.
      return <SettingUnreadRow title={t(title)} onRead={load?.reload ?? readFailed} />;
    }
    // A failed state has returned above, so any state but ready means that the value is still to
    // come. A running change of the same key shows in the same way.
    const pending = state !== 'ready' || isPending(item.key);
    if (item.type === 'toggle') {
      return (
        <SettingToggleRow
          title={title}
          value={settings[item.key] === true}
          pending={pending}
          onChange={(on) => turn(item.key, on)}
        />
      );
    }
    if (item.type === 'choice') {
      return (
        <SettingChoiceRow
          title={title}
          value={settings[item.key]}
          options={item.options}
          pending={pending}
          onChange={(value) => submit(item.key, value)}
        />
      );
    }
    // The item type left over is the time input, which is tied to restartTime for both its value
    // and its submit.
    return (
      <SettingInputRow
        title={title}
        value={settings.restartTime}
        placeholder="04:00"
        pending={pending}
        onConfirmValue={setRestart}
      />
    );
  };

  // Swiping back is off while the loading view shows. PlanWidthSection is mounted only as long as
  // its window is visible, so each opening reads the widths afresh.
  return (
    <>
      <SwipeBack enabled={!isLoading} />
      <SettingPage title={t('t_system_set')}>
        {isLoading ? (
          <SettingLoadingView text={t('t_system_set_loading')} />
        ) : (
          sections.map(({ title, items }) => (
            <Fragment key={title}>
              <SectionTitle title={title} />
              <SettingGroup>
                {items.map((item, index) => (
                  <Fragment key={item.key}>
                    {index > 0 && <SettingDivider />}
                    {rowOf(item)}
                  </Fragment>
                ))}
              </SettingGroup>
            </Fragment>
          ))
        )}
      </SettingPage>
      <SettingWindow
        visible={showsWidths}
        title={t('t_path_width')}
        onClose={() => {
          // Keeps a toast of this channel from outlasting the window.
          dismissAppToastV2ByChannel('default');
          setShowsWidths(false);
        }}
      >
        {showsWidths && <PlanWidthSection showTitle={false} />}
      </SettingWindow>
    </>
  );
}

/**
 * Works like robotPort, except that the data of a successful read passes through ownParams before
 * useModules gets it. It is created once outside the component, so it stays the same object across
 * renders.
 */
const systemPort: ParameterPort = {
  ...robotPort,
  async read(moduleType, signal) {
    const answer = await robotPort.read(moduleType, signal);
    return answer.code === 200 ? { ...answer, data: ownParams(moduleType, answer.data) } : answer;
  },
};

/** All modules that the screen needs, read together; the user hears once that some failed. */
function useSystemModules(types: readonly number[]) {
  const { t } = useAppTranslation();
  // A ref, because the count is only looked at when all reads have ended and needs no render of
  // its own.
  const failures = useRef(0);
  const modules = useModules(systemPort, () => {
    failures.current += 1;
  });
  const { read, state } = modules;
  const [isLoading, setLoading] = useState(true);

  // Reads the modules side by side and warns once at the end: three failures give one toast.
  // Failures have to arrive through the callback above, since a rejected read would skip the lines
  // after the await and leave the loading view up.
  const readAll = async (types: readonly number[], isGone = () => false) => {
    failures.current = 0;
    await Promise.all(types.map(read));
    // A run whose effect has been cleaned up must neither warn nor end the loading of the run that
    // replaced it.
    if (isGone()) return;
    if (failures.current > 0) showAppWarningToastV2(t('t_failed_to_get_data'));
    setLoading(false);
  };
  // biome-ignore lint/correctness/useExhaustiveDependencies: reads again for another robot alone
  useEffect(() => {
    // Each run of the effect has its own flag. The types are compared as joined text, [3, 5] as
    // "3,5", so a new array with the same content starts no new read.
    let isGone = false;
    readAll(types, () => isGone);
    return () => {
      isGone = true;
    };
  }, [types.join(), read]);

  // The loading view does not return for this: isLoading is set to true only at the start, and the
  // rows show their own state meanwhile.
  const readFailed = () => readAll(types.filter((type) => state(type) === 'failed'));
  return { modules, isLoading, readFailed };
}
