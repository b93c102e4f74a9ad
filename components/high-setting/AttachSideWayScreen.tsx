/*
 * Lets the user choose the side with which the robot keeps to an edge. The configuration is loaded
 * for the robot's id, and the side it reports is marked until the user taps a row. That tap stays
 * in local state until the save button sends it, with the configuration's reload handed along.
 */
import { useState } from 'react';
import { getRobotConfigApi, updateRobotConfigApi } from '@/api/device';
import { dataOf } from '@/components/page/answers';
import { BarButton } from '@/components/page/BarButton';
import { ListPage } from '@/components/page/ListPage';
import { useLoad } from '@/components/page/use-load';
import { ChoiceRow } from '@/components/widgets/ListRow';
import { useAppTranslation } from '@/locales';
import { readBoolean } from '@/stores/locale/readers';
import { useRobotActions } from './use-robot-module';
import { forShownRobot } from './use-shown-robot';

/** The left side first. */
const SIDES = [
  { label: 't_edge_left', value: 'true' },
  { label: 't_edge_right', value: 'false' },
] as const;
/**
 * The texts 'true' and 'false', not booleans; the request carries them in this form.
 */
type Side = (typeof SIDES)[number]['value'];

/** With which of its sides the robot keeps to an edge. */
export const AttachSideWayScreen = forShownRobot(({ robot: { id, ...robot } }) => {
  const { t } = useAppTranslation();
  const { isPending, busy, save } = useRobotActions({ id, ...robot });
  const config = useLoad(id ? () => dataOf(getRobotConfigApi(id)) : null, [id]);
  // Some servers return it as the text that they were sent.
  const reported: Side = readBoolean({ ...config.data }, 'attachSideWay') ? 'true' : 'false';
  // Undefined until the first tap. With 'false' reported and no tap, side is 'false' and saving is
  // disabled; a tap on the left row makes it 'true' and enables it.
  const [chosen, setChosen] = useState<Side>();
  const side = chosen ?? reported;
  // Before the load is ready, reported is derived from an empty object and tells nothing about the
  // robot, so saving must wait.
  const isKnown = !id || config.state === 'ready';
  return (
    <ListPage
      title={t('t_edge_route')}
      load={id ? config : undefined}
      headerRight={
        <BarButton
          title={t('t_save')}
          busy={isPending('save')}
          disabled={!isKnown || side === reported}
          onPress={() =>
            save(
              (order) =>
                updateRobotConfigApi(id, { moduleType: '100', attachSideWay: side }, order),
              { readAgain: config.reload },
            )
          }
        />
      }
    >
      {SIDES.map(({ label, value }) => (
        <ChoiceRow
          key={value}
          label={t(label)}
          chosen={value === side}
          disabled={busy}
          onChoose={() => setChosen(value)}
        />
      ))}
    </ListPage>
  );
});
