import { Path } from '@shopify/react-native-skia';
import { useMemo } from 'react';
import { buildPolylinesPath } from '../drawing/paths';
import { useRelease } from '../drawing/use-release';
import { isPlanGraphic } from '../graphics/plans';
import type { AreaPathGroup, SceneGraphic } from '../graphics/types';

interface Props {
  graphic: SceneGraphic;
  group?: AreaPathGroup;
}

/** What is drawn of a group, if anything: only area plans have coverage paths. */
export function getAreaPaths(graphic: SceneGraphic, group?: AreaPathGroup) {
  const isAreaPlan = graphic.type === 'polygon' && isPlanGraphic(graphic);
  return graphic.visible && isAreaPlan && group?.visible !== false ? group?.paths : undefined;
}

/** The coverage paths of an area plan. */
export function PlanningAreaPathRenderer({ graphic, group }: Props) {
  const paths = getAreaPaths(graphic, group);
  return paths && <AreaPaths paths={paths} />;
}

export function AreaPaths({ paths }: Pick<AreaPathGroup, 'paths'>) {
  const lines = useMemo(() => buildPolylinesPath(paths), [paths]);
  useRelease(lines);
  return <Path path={lines} color="#FFF700" style="stroke" strokeWidth={1} />;
}
