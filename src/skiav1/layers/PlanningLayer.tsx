import { Group } from '@shopify/react-native-skia';
import { memo, useMemo } from 'react';
import type { SharedValue } from 'react-native-reanimated';
import { useShallow } from 'zustand/react/shallow';
import { getPlanKey } from '../graphics/plans';
import type { AreaPathGroup, ControlPointId, SceneGraphic } from '../graphics/types';
import type { PlanningEditMutables } from '../scene/edit-values';
import { type PlanningState, usePlanningStore } from '../scene/stores';
import { ControlPointsRenderer } from './ControlPointsRenderer';
import { AreaPaths, getAreaPaths, PlanningAreaPathRenderer } from './PlanningAreaPathRenderer';
import { PlanningDirectionRenderer } from './PlanningDirectionRenderer';
import { PlanningVertexHandlesRenderer } from './PlanningVertexHandlesRenderer';
import { PlanningWallHandlesRenderer } from './PlanningWallHandlesRenderer';
import { EditedGroup, ShapeStaticGroup as PlanningStaticGroup } from './ShapesLayer';
import { type EditHandleImages, useEditHandleImages } from './use-edit-handle-images';

/* The plans and virtual walls that can be edited, in two parts: the selected one lies on top. */

const isShown = ({ visible }: SceneGraphic) => visible !== false;

const getUnselected = ({ graphics, selectedId }: PlanningState) =>
  graphics.filter((graphic) => isShown(graphic) && graphic.id !== selectedId);

const getSelected = ({ graphics, selectedId }: PlanningState) =>
  graphics.find((graphic) => isShown(graphic) && graphic.id === selectedId);

/** All but the selected plan or wall, and over them the coverage paths of the selected plan. */
export const UnselectedPlannings = memo(({ scale }: { scale: SharedValue<number> }) => {
  const graphics = usePlanningStore(useShallow(getUnselected));
  const groups = usePlanningStore((state) => state.areaPathGroups);
  const groupOf = useMemo(() => {
    const byPlan = new Map(groups.map((group) => [group.planId, group]));
    return (graphic: SceneGraphic) => byPlan.get(getPlanKey(graphic));
  }, [groups]);
  return (
    <Group>
      {graphics.map((graphic) => (
        <UnselectedPlanning
          key={graphic.id}
          graphic={graphic}
          group={groupOf(graphic)}
          scale={scale}
        />
      ))}
      <SelectedAreaPaths groupOf={groupOf} />
    </Group>
  );
});

interface UnselectedProps {
  graphic: SceneGraphic;
  group?: AreaPathGroup;
  scale: SharedValue<number>;
}

const UnselectedPlanning = memo(({ graphic, group, scale }: UnselectedProps) => (
  <Group>
    <PlanningAreaPathRenderer graphic={graphic} group={group} />
    <PlanningStaticGroup graphic={graphic} isSelected={false} />
    <PlanningDirectionRenderer graphic={graphic} scale={scale} />
  </Group>
));

/** Takes the paths alone: what rests is not drawn anew when a drag has changed the plan. */
function SelectedAreaPaths({
  groupOf,
}: {
  groupOf(graphic: SceneGraphic): AreaPathGroup | undefined;
}) {
  const paths = usePlanningStore((state) => {
    const selected = getSelected(state);
    return selected && getAreaPaths(selected, groupOf(selected));
  });
  return paths && <AreaPaths paths={paths} />;
}

interface Props {
  /** Given while it is edited. */
  editMutables?: PlanningEditMutables;
  selectedControlPointSV: SharedValue<ControlPointId | null>;
  /** The view's. */
  scale: SharedValue<number>;
}

/** The selected plan or wall: as it is stored or, with edit values, as it is being edited. */
export const SelectedPlanning = memo(({ editMutables, selectedControlPointSV, scale }: Props) => {
  const graphic = usePlanningStore(getSelected);
  const editHandleImages = useEditHandleImages();
  if (!graphic) return null;
  return (
    // Another graphic starts with values of its own, not with what the last one showed.
    <Group key={graphic.id}>
      <PlanningStaticGroup
        graphic={graphic}
        isSelected={!editMutables}
        editMutables={editMutables}
      />
      {editMutables ? (
        <PlanningEditGroup
          graphic={graphic}
          editMutables={editMutables}
          selectedControlPointSV={selectedControlPointSV}
          scale={scale}
          editHandleImages={editHandleImages}
        />
      ) : (
        <PlanningDirectionRenderer graphic={graphic} scale={scale} />
      )}
    </Group>
  );
});

interface EditGroupProps extends Required<Props> {
  graphic: SceneGraphic;
  editHandleImages: EditHandleImages;
}

export function PlanningEditGroup({
  graphic,
  editMutables,
  selectedControlPointSV,
  scale,
  editHandleImages,
}: EditGroupProps) {
  const handles = { scale, mutables: editMutables, editHandleImages };
  return (
    <EditedGroup graphic={graphic} editMutables={editMutables}>
      {graphic.type !== 'rect' && (
        <ControlPointsRenderer
          graphic={graphic}
          scale={scale}
          mutables={editMutables}
          selectedControlPointSV={selectedControlPointSV}
        />
      )}
      {graphic.type === 'line' && <PlanningVertexHandlesRenderer {...handles} />}
      {graphic.type === 'rect' && <PlanningWallHandlesRenderer {...handles} />}
    </EditedGroup>
  );
}
