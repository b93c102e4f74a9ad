import { Group, Picture } from '@shopify/react-native-skia';
import { memo, type ReactNode, useMemo } from 'react';
import { type SharedValue, useDerivedValue } from 'react-native-reanimated';
import { recordPicture } from '../drawing/record';
import { drawStaticGraphics } from '../drawing/static-drawing';
import { useRelease } from '../drawing/use-release';
import type { ControlPointId, SceneGraphic } from '../graphics/types';
import type { EditMutables } from '../scene/edit-values';
import { type GraphicsState, useGraphicsStore } from '../scene/stores';
import { ControlPointsRenderer } from './ControlPointsRenderer';
import { GraphicRenderer } from './GraphicRenderer';
import { StoredCopy } from './StoredCopy';

/* The zones in two parts: the selected one lies on top. */

interface Props {
  /** Given while a zone is edited. */
  editMutables?: EditMutables;
  selectedControlPointSV: SharedValue<ControlPointId | null>;
  /** The view's. */
  scale: SharedValue<number>;
}

const getUnselected = ({ graphics, selectedId }: GraphicsState) =>
  graphics.filter(({ id }) => id !== selectedId);

const keys = new WeakMap<SceneGraphic, string>();

/** Graphics are replaced, never changed: each is written out once. */
export function getContentKey(graphic: SceneGraphic) {
  const key = keys.get(graphic) ?? JSON.stringify(graphic);
  keys.set(graphic, key);
  return key;
}

/** One recorded picture, made anew only when the content of a zone changes. */
export const UnselectedShapes = memo(() => {
  const key = useGraphicsStore((state) => getUnselected(state).map(getContentKey).sort().join('|'));
  const picture = useMemo(() => {
    if (!key) return null;
    const graphics = getUnselected(useGraphicsStore.getState());
    return recordPicture((canvas) => drawStaticGraphics(canvas, graphics));
  }, [key]);
  useRelease(picture);
  return picture && <Picture picture={picture} />;
});

/** The selected zone: as it is stored, or from the edit values with its handles. */
export const SelectedShape = memo(({ editMutables, selectedControlPointSV, scale }: Props) => {
  const graphic = useGraphicsStore(({ graphics, selectedId }) =>
    graphics.find(({ id }) => id === selectedId),
  );
  if (!graphic) return null;
  return (
    // Another graphic starts with values of its own, not with what the last one showed.
    <Group key={graphic.id}>
      <ShapeStaticGroup graphic={graphic} isSelected={!editMutables} editMutables={editMutables} />
      {editMutables && (
        <ShapeEditGroup
          graphic={graphic}
          editMutables={editMutables}
          selectedControlPointSV={selectedControlPointSV}
          scale={scale}
        />
      )}
    </Group>
  );
});

interface StaticGroupProps {
  graphic: SceneGraphic;
  isSelected: boolean;
  /** Given while it is edited. */
  editMutables?: EditMutables;
}

export const ShapeStaticGroup = ({ graphic, isSelected, editMutables }: StaticGroupProps) => (
  <StoredCopy id={graphic.id} editId={editMutables?.editId}>
    <GraphicRenderer graphic={graphic} transform={graphic.transform} isSelected={isSelected} />
  </StoredCopy>
);

interface EditGroupProps extends Required<Props> {
  graphic: SceneGraphic;
}

export function ShapeEditGroup({
  graphic,
  editMutables,
  selectedControlPointSV,
  scale,
}: EditGroupProps) {
  return (
    <EditedGroup graphic={graphic} editMutables={editMutables}>
      <ControlPointsRenderer
        graphic={graphic}
        scale={scale}
        mutables={editMutables}
        selectedControlPointSV={selectedControlPointSV}
      />
    </EditedGroup>
  );
}

interface EditedGroupProps {
  graphic: SceneGraphic;
  editMutables: EditMutables;
  /** The handles. */
  children: ReactNode;
}

/** The graphic as the edit values hold it, once they do; a move takes its handles along. */
export function EditedGroup({ graphic, editMutables, children }: EditedGroupProps) {
  const { id } = graphic;
  const { editId, movePreviewX, movePreviewY } = editMutables;
  const opacity = useDerivedValue(() => (editId.get() === id ? 1 : 0));
  const transform = useDerivedValue(() => [
    { translateX: movePreviewX.get() },
    { translateY: movePreviewY.get() },
  ]);
  return (
    <Group opacity={opacity} transform={transform}>
      <GraphicRenderer graphic={graphic} mutables={editMutables} isSelected />
      {children}
    </Group>
  );
}
