/*
 * Shows sliders for the gears of one task mode, which comes from the route, and saves or restores
 * them. The page loads the gears and the form keeps the user's moves apart from them, by level and
 * gear. Drawing lays the moves over the loaded gears, and saving lays them over a fresh reading.
 * After a save or a restore the form leads back, if its screen is still in front.
 */
import { useLocalSearchParams } from 'expo-router';
import { Fragment, memo, useCallback, useReducer, useState } from 'react';
import {
  type CleanModeGear,
  getCleanmodeApi,
  recoveryCleanmodeApi,
  updateCleanmodeApi,
} from '@/api/device';
import { listOf } from '@/components/page/answers';
import { useLoad } from '@/components/page/use-load';
import {
  CardDivider,
  CardSliderRow,
  RestoreSaveRow,
  SettingCard,
} from '@/components/robot-settings/cards';
import { SettingTabs } from '@/components/robot-settings/rows';
import { SettingPage } from '@/components/robot-settings/SettingPage';
import { useChanges } from '@/components/robot-settings/use-changes';
import { goBackOr } from '@/components/shell/open-fresh';
import { SwipeBack } from '@/components/shell/SwipeBack';
import { useInFront } from '@/components/shell/use-in-front';
import { TASK_MODE } from '@/config/robot-states';
import type { Order } from '@/lib/order';
import { normalizeRouteParam, recordsOf, wordsOf } from '@/lib/values';
import { type TextKey, useAppTranslation } from '@/locales';
import { confirmAppAlert } from '@/stores/feedback/alert';
import { gearRange, hasGearsOf, type MovedGears, withMoved } from './gears';
import { SAVED } from './use-robot-module';
import { forShownRobot, type ShownRobot } from './use-shown-robot';

/**
 * Keyed by the task mode in the route; an unlisted one falls back to the general title.
 */
const TITLES: Record<string, TextKey> = {
  [TASK_MODE.SCRUBBING]: 't_wash_floor_level',
  [TASK_MODE.VACUUMING]: 't_suck_dust_level',
  [TASK_MODE.DUST_MOP]: 't_dust_wiping',
};

/** Those that the app offers; others go back to the server as they came. */
const LEVELS = ['1', '2'];

interface GearPageProps {
  robot: ShownRobot;
}

/** How strongly the robot works in one task mode, for each of its two levels. */
function GearPage({ robot }: GearPageProps) {
  const { t } = useAppTranslation();
  const type = normalizeRouteParam(useLocalSearchParams().type);
  // The count has no meaning of its own. It is a dependency of the load, so each call of readAnew
  // starts another reading.
  const [reading, readAnew] = useReducer((count: number) => count + 1, 0);
  const gears = useLoad(
    robot.id && type ? () => listOf(getCleanmodeApi({ id: robot.id, type })) : null,
    [robot.id, type, reading],
    // Without any gear a restore brings them back.
    { isEmpty: () => false, log: '[settings] gears' },
  );
  return (
    <>
      <SwipeBack enabled={false} />
      <SettingPage
        title={t(TITLES[type] ?? 't_clean_gear_setting')}
        load={robot.id ? gears : undefined}
      >
        <GearForm
          key={type}
          robot={robot}
          type={type}
          loaded={gears.data ?? []}
          readAnew={readAnew}
        />
      </SettingPage>
    </>
  );
}

/**
 * The page gives the form the type as its key, so another type mounts a new form and moves made
 * for the former one cannot leak into it.
 */
interface GearFormProps extends GearPageProps {
  type: string;
  loaded: CleanModeGear[];
  readAnew: () => void;
}

function GearForm({ robot, type, loaded, readAnew }: GearFormProps) {
  const inFront = useInFront();
  const { change, isPending } = useChanges('cloud');
  // Only what the user has moved, first by level id, then by gear id. It starts empty, so the
  // loaded values show through.
  const [moved, setMoved] = useState<MovedGears>({});
  const levels = withMoved(loaded, moved);
  const [levelId, setLevelId] = useState('1');
  /** What is moved now would be lost when the page closes. */
  const busy = isPending('save') || isPending('restore');
  // Undefined when the answer has no level with this id, in which case there are no gears to draw.
  const level = levels.find(({ id }) => id === levelId);
  // A missing flag counts as no support, as only a real true passes.
  const knowsCarpets = robot.flags.taskCanSetCarpetSupport === true;

  // The updater builds on the held moves, so moving one gear keeps the others. Gear 5 moved to 40
  // on level '1' and then to 60 on level '2' gives { '1': { 5: 40 }, '2': { 5: 60 } }. The
  // callback stays the same while the level does, which the memoised rows rely on.
  const move = useCallback(
    (gearId: string | number, value: number) =>
      setMoved((held) => ({ ...held, [levelId]: { ...held[levelId], [gearId]: value } })),
    [levelId],
  );
  const target = () => ({ id: robot.id, type });
  // Asks first whether this screen is in front, since the user may have gone elsewhere during the
  // request and going back would then close the wrong page.
  const leave = async () => {
    if (await inFront()) goBackOr('/highSetting-content/cleanGearSetting');
  };

  const save = async () => {
    if (!robot.id) return;
    const send = async (order: Order) => {
      // Read again right before writing, because the update sends the complete list. Values from
      // the first loading could overwrite what has changed on the server since.
      const stored = await listOf(getCleanmodeApi(target()));
      // Throwing here rejects the change before the update is sent, so an incomplete list is not
      // written back.
      if (!hasGearsOf(stored, loaded)) throw new Error('The answer lacks gears');
      // Only moved gears differ from the fresh reading; untouched ones go back with the values
      // just read.
      const mode = JSON.stringify(withMoved(stored, moved));
      return updateCleanmodeApi({ mode, ...target() }, order);
    };
    // The page is left only after success. Otherwise the form stays with its moves, and the user
    // can save again.
    if (await change('save', send, SAVED)) await leave();
  };
  const restore = async () => {
    if (!robot.id) return;
    const question = { title: 't_restore_default_setting', message: 't_restore_default_tip' };
    if (!(await confirmAppAlert(question))) return;
    // Leaving is part of the change, so 'restore' stays pending and the sliders stay locked until
    // it has ended. A rejected request never gets as far as leaving.
    const send = async (order: Order) => {
      const answer = await recoveryCleanmodeApi(target(), order);
      await leave();
      return answer;
    };
    await change('restore', send, undefined, readAnew);
  };

  return (
    <>
      <SettingTabs
        list={levels
          .filter(({ id }) => LEVELS.includes(id))
          .map(({ id, name }) => ({ value: id, label: name }))}
        value={levelId}
        onValueChange={setLevelId}
      />
      <SettingCard>
        {recordsOf(level?.vaule).map(({ id, name, value }) => (
          <Fragment key={id}>
            <GearRow
              gearId={id}
              label={wordsOf(name)}
              value={Number(value) || 0}
              disabled={busy}
              {...gearRange(type, robot.model, id, knowsCarpets)}
              onMove={move}
            />
            <CardDivider />
          </Fragment>
        ))}
        <RestoreSaveRow
          isPending={isPending}
          canSave={levels.length > 0}
          onRestore={restore}
          onSave={save}
        />
      </SettingCard>
    </>
  );
}

/**
 * The form turns the server's value into a number first: the text '3' becomes 3, and a missing or
 * unreadable one 0. The limits and the step depend on the type, the model, the gear and the carpet
 * support.
 */
interface GearRowProps {
  gearId: string | number;
  label: string;
  value: number;
  min: number;
  max: number;
  step: number;
  disabled: boolean;
  onMove: (gearId: string | number, value: number) => void;
}

/** Drawn anew only when its own gear changes. */
const GearRow = memo(({ gearId, onMove, ...row }: GearRowProps) => (
  <CardSliderRow {...row} onValueChange={(value) => onMove(gearId, value)} />
));

/**
 * The wrapper hands the shown robot to the page, which loads nothing while the id or the type is
 * empty.
 */
export const GearScreen = forShownRobot(GearPage);
