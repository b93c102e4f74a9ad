/*
 * Shows plans for viewing and selection. The unselected ones are recorded into a single picture,
 * while the selected one is mounted as components over it, with its coverage paths, walls and
 * heading markers. Its walls are loaded when the selection changes and are kept together with the
 * plan and loader they belong to. The order labels lie over everything and follow the zoom through
 * a derived value.
 */
import { Circle, Group, Picture, Skia, Text } from '@shopify/react-native-skia';
import { memo, useEffect, useMemo, useState } from 'react';
import { type SharedValue, useDerivedValue } from 'react-native-reanimated';
import { createTypefaceHook } from '../drawing/bundled-files';
import { recordPicture } from '../drawing/record';
import { useRelease } from '../drawing/use-release';
import { getPlanKey, isPlanGraphic } from '../graphics/plans';
import type { SceneGraphic } from '../graphics/types';
import { usePlanningStaticLayerStore } from '../scene/stores';
import {
  fetchMockPlanningWallDetail,
  getPlanningWallDetailLoader,
  type PlanningWallDetailLoader,
} from '../scene/wall-details';
import { GraphicRenderer } from './GraphicRenderer';
import { PlanningAreaPathRenderer } from './PlanningAreaPathRenderer';
import { PlanningDirectionRenderer } from './PlanningDirectionRenderer';
import { getContentKey } from './ShapesLayer';
import {
  drawStaticPlannings,
  getLabelCenter,
  getLabelScale,
  getOrderText,
  LABEL_RADIUS,
  loadSelectedPlanningWalls,
} from './static-plans';

interface Props {
  /** The view's. */
  scale: SharedValue<number>;
  /** These three stand in for what the store and the installed loader say. */
  visible?: boolean;
  showOrderLabels?: boolean;
  wallDetailLoader?: PlanningWallDetailLoader;
}

/** The plans to look at and to choose from. */
export const PlanningsStaticLayer = memo(({ scale, ...instead }: Props) => {
  // The hooks below run even when the layer is hidden, so a selected plan's walls are loaded then
  // too.
  const graphics = usePlanningStaticLayerStore((state) => state.graphics);
  const selectedPlanId = usePlanningStaticLayerStore((state) => state.selectedPlanId);
  // The prop wins even when it is false; only undefined or null leaves the choice to the store.
  const isVisible = usePlanningStaticLayerStore((state) => instead.visible ?? state.visible);
  const hasLabels = usePlanningStaticLayerStore(
    (state) => instead.showOrderLabels ?? state.showOrderLabels,
  );
  const plans = useMemo(() => graphics.filter(isPlanGraphic), [graphics]);
  // Undefined when the selected id is missing or belongs to a graphic that is no plan; all plans
  // then go into the picture.
  const selected = plans.find(({ id }) => id === selectedPlanId);
  // A loader given as a prop comes first, then the installed one, then the mock. Its identity
  // counts: a new function on each render would load the walls again each time.
  const walls = useWalls(
    selected,
    instead.wallDetailLoader ?? getPlanningWallDetailLoader() ?? fetchMockPlanningWallDetail,
  );
  const picture = useOthersPicture(plans, selected, hasLabels);

  if (!isVisible) return null;
  return (
    <Group>
      {picture && <Picture picture={picture} />}
      {selected && <SelectedPlan plan={selected} walls={walls} scale={scale} />}
      {hasLabels && plans.length > 0 && (
        <OrderLabels plans={plans} selected={selected} scale={scale} />
      )}
    </Group>
  );
});

/** One recorded picture of all plans but the selected one, made anew only when their content changes. */
function useOthersPicture(
  plans: SceneGraphic[],
  selected: SceneGraphic | undefined,
  hasMarkers: boolean,
) {
  // Compared by object, which works because the selected plan was found in this same array.
  const others = plans.filter((plan) => plan !== selected);
  // New plan objects with the same content give the same key and keep the picture. With no other
  // plans the key is empty and no picture is recorded.
  const key = others.map(getContentKey).join('|');
  // biome-ignore lint/correctness/useExhaustiveDependencies: the key stands for the plans
  const picture = useMemo(
    () => (key ? recordPicture((canvas) => drawStaticPlannings(canvas, others, hasMarkers)) : null),
    [key, hasMarkers],
  );
  useRelease(picture);
  return picture;
}

/**
 * One shared array, so that having no walls does not look like a change on each render.
 */
const NO_WALLS: SceneGraphic[] = [];

/**
 * The walls with the request they answer, so that a render can tell whether they still fit.
 */
interface LoadedWalls {
  plan: SceneGraphic;
  wallDetailLoader: PlanningWallDetailLoader;
  walls: SceneGraphic[];
}

/** The selected plan's walls, once they are there. A late answer for another plan is dropped. */
function useWalls(plan: SceneGraphic | undefined, wallDetailLoader: PlanningWallDetailLoader) {
  const [loaded, setLoaded] = useState<LoadedWalls | null>(null);
  // On a change the cleanup runs before the next load: it marks the old request as unwanted and
  // drops the old walls. The request itself is not cancelled; only its answer is ignored.
  useEffect(() => {
    if (!plan) return;
    let isWanted = true;
    loadSelectedPlanningWalls({ planGraphic: plan, wallDetailLoader })
      // The plan is shown without walls then.
      .catch(() => NO_WALLS)
      .then((walls) => {
        if (isWanted) setLoaded({ plan, wallDetailLoader, walls });
      });
    return () => {
      isWanted = false;
      setLoaded(null);
    };
  }, [plan, wallDetailLoader]);
  // Another plan never shows them, not even until the effect has run.
  const isCurrent = loaded?.plan === plan && loaded?.wallDetailLoader === wallDetailLoader;
  return loaded && isCurrent ? loaded.walls : NO_WALLS;
}

interface SelectedPlanProps {
  plan: SceneGraphic;
  walls: SceneGraphic[];
  scale: SharedValue<number>;
}

/**
 * Drawn from the bottom up: coverage paths, walls, the plan, then its headings.
 */
function SelectedPlan({ plan, walls, scale }: SelectedPlanProps) {
  const groups = usePlanningStaticLayerStore((state) => state.areaPathGroups);
  return (
    <Group>
      {groups
        .filter(({ planId }) => planId === getPlanKey(plan))
        .map((group, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: groups of one plan differ in nothing else
          <PlanningAreaPathRenderer key={index} graphic={plan} group={group} />
        ))}
      {walls.map((wall) => (
        <GraphicRenderer key={wall.id} graphic={wall} transform={wall.transform} />
      ))}
      <GraphicRenderer graphic={plan} transform={plan.transform} isSelected />
      <PlanningDirectionRenderer key={plan.id} graphic={plan} scale={scale} />
    </Group>
  );
}

/** Scene units at label scale 1. */
const FONT_SIZE = 12;

const useTypefaces = createTypefaceHook({
  mono: require('@/assets/fonts/RobotoMono-Regular.ttf'),
});

interface LabelsProps {
  plans: SceneGraphic[];
  selected?: SceneGraphic;
  scale: SharedValue<number>;
}

/** The running order of the plans; the selected one's number lies on top. */
function OrderLabels({ plans, selected, scale }: LabelsProps) {
  // The typeface loads on its own time; until it is there the discs are drawn without numbers.
  const { mono } = useTypefaces();
  const font = useMemo(() => mono && Skia.Font(mono, FONT_SIZE), [mono]);
  const labels = useMemo(
    () =>
      plans.map((plan, index) => ({
        id: plan.id,
        text: getOrderText(plan, index),
        center: getLabelCenter(plan),
      })),
    [plans],
  );
  // One transform for all labels; each group applies it about its own centre, so the labels change
  // size but stay in place.
  const transform = useDerivedValue(() => [{ scale: getLabelScale(scale.get()) }]);
  return (
    <Group>
      {labels.map(({ id, text, center }) => {
        const isSelected = id === selected?.id;
        // Estimated and not measured: two characters give 14.88 units, while a single one would
        // give 7.44 and is raised to 9.6. The text starts half of this to the left of the centre,
        // moved right by 1.4.
        const width = Math.max(0.62 * FONT_SIZE * text.length, 0.8 * FONT_SIZE);
        return (
          <Group key={id} zIndex={isSelected ? 1 : 0} origin={center} transform={transform}>
            <Circle
              c={center}
              r={LABEL_RADIUS}
              color={isSelected ? 'rgba(0, 122, 255, 0.9)' : 'rgba(79, 79, 79, 0.75)'}
            />
            {font && (
              <Text
                font={font}
                text={text}
                x={center.x - width / 2 + 1.4}
                y={center.y + 0.35 * FONT_SIZE}
                color="#ffffff"
              />
            )}
          </Group>
        );
      })}
    </Group>
  );
}
