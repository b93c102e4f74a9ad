/*
 * Shows a form for the type, name and floor of a new map, and leads on to the page that records
 * it. The fields live in local state until the button is pressed; then they are checked, a task of
 * the robot is stopped if the user agrees, and the values are stored for the recording. The order
 * matters: the stop must be accepted and given time to take effect before the next page opens.
 */
import { router } from 'expo-router';
import { useState } from 'react';
import { taskactionApi } from '@/api/device';
import { FormButton } from '@/components/form/FormButton';
import { FormItem } from '@/components/form/FormItem';
import { FormPage } from '@/components/form/FormPage';
import { MyInput } from '@/components/form/MyInput';
import { cleanFloor, NAME_LENGTH, settleRecording } from '@/components/map-info/map-info';
import { isAccepted } from '@/components/page/answers';
import { NavBar } from '@/components/page/NavBar';
import { addressee, command, isStillOwn } from '@/components/robot/command';
import { robotNow } from '@/components/robot/known';
import { useFirstRobotId } from '@/components/shell/use-first-robot-id';
import { useHandOver } from '@/components/shell/use-hand-over';
import { BottomOptions } from '@/components/widgets/BottomOptions';
import { pause } from '@/lib/pause';
import { type TextKey, useAppTranslation } from '@/locales';
import { dismissKeyboard } from '@/platform/keyboard';
import { showAppInfoToastV2 } from '@/stores/feedback/toasts';

const TYPES = [
  { label: 't_create_map_with_pile', value: 1 },
  { label: 't_create_map_no_pile', value: 0 },
] as const;

/** A robot needs it to end its task, before it can record. */
const END_OF_TASK_MS = 2000;

/** The first thing that is missing. */
function findProblem(name: string, floor: string): TextKey | undefined {
  // The empty floor must be caught before the zero test, since Number('') is 0 too. "0", "00" and
  // "-0" all count as zero, while a lone "-" gives NaN, passes that test and needs its own.
  if (!name) return 't_please_input_map_name';
  if (!floor) return 't_please_input_which_floor';
  if (Number(floor) === 0) return 't_floor_not_zero';
  if (floor === '-') return 't_map_manage_floor_invalid';
}

/** Asks what a new map is to be, and hands on to its recording. */
export function NewBuildMapScreen() {
  const { t } = useAppTranslation();
  const robotId = useFirstRobotId();
  const [handOver] = useHandOver();
  // Starts with the entry whose value is 0, without a pile.
  const [type, setType] = useState<(typeof TYPES)[number]>(TYPES[1]);
  const [name, setName] = useState('');
  const [floor, setFloor] = useState('');

  const next = () =>
    handOver(async (ask) => {
      dismissKeyboard();
      const problem = findProblem(name, floor);
      if (problem) return void showAppInfoToastV2(t(problem));
      // Taken before the first wait, so that the stop command and the later check speak of the
      // same robot, whatever happens in between.
      const to = addressee('cloud', robotId);
      const robot = robotNow('cloud');
      // What is known may be about another robot than the one on this screen; its task must not
      // lead to a stop here.
      if (robot.id === robotId && robot.hasTask) {
        const message = 't_cleaning_task_will_be_terminated_after_begin_record';
        if (!(await ask({ message }))) return;
        // The request is not awaited here: `isAccepted` waits for it and gets the text for a
        // failure. If it yields false, the form stays with its input.
        const request = command(to, 'stop', (order) =>
          taskactionApi({ id: robotId, type: 2 }, order),
        );
        if (!(await isAccepted(request, 't_task_cancel_failed'))) return;
        await pause(END_OF_TASK_MS);
      }
      // Stands after all waits, and also covers the way without a task. From here on nothing waits
      // within this callback.
      if (!isStillOwn(to)) return;
      // Leaving is handed back as a function, while the early returns give back nothing and so
      // stay. In it the recording is settled before the page that follows is pushed.
      return () => {
        settleRecording('cloud', {
          mapName: name,
          floorNum: floor,
          identifyTriangle: type.value,
        });
        router.push('/map-page/record-map');
      };
    });

  return (
    <FormPage header={<NavBar title={t('t_create_map')} />}>
      <FormItem label={t('t_map_type')} required>
        <BottomOptions
          label={t('t_map_type')}
          modelValue={type}
          optionsList={TYPES}
          showT
          placeholder={t('t_please_select')}
          onGetData={setType}
        />
      </FormItem>
      <MyInput
        boxed
        label={t('t_map_name')}
        required
        value={name}
        onChangeText={setName}
        placeholder={t('t_please_input_name')}
        maxLength={NAME_LENGTH}
        keyboardType="name"
        hint={t('t_format_map_name')}
      />
      <MyInput
        boxed
        label={t('t_belong_floor')}
        value={floor}
        onChangeText={(text) => setFloor(cleanFloor(text))}
        placeholder={t('t_please_input_floor')}
        maxLength={3}
        keyboardType="figures"
      />
      <FormButton title={t('t_next')} onPress={next} />
    </FormPage>
  );
}
