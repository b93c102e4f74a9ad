import type { LocalMessageHandler } from '@/api-locale/realtime';
import { angleToQuaternion, type Quaternion } from '@/config/point-types';
import { areNumbers } from '@/lib/values';
import { robotPointConverters } from '@/src/skiav1/converters/points';
import type { BackendPosition, BusinessPointDto } from '@/src/skiav1/converters/types';
import type { PointViewModel } from '@/src/skiav1/graphics/types';
import { sceneManager } from '@/src/skiav1/scene/manager';
import { usePlanningStore } from '@/src/skiav1/scene/stores';
import {
  ensureRecordArray,
  isRecord,
  type RobotRecord,
  readBoolean,
  readNumber,
  readString,
} from './readers';

/** A point in the form in which maps hold theirs; here its type and its heading may be missing. */
const hasPose = ({ position, orientation }: RobotRecord) =>
  areNumbers(position, 'x', 'y') && (!orientation || areNumbers(orientation, 'x', 'y', 'z', 'w'));

const readPose = (point: RobotRecord, index: number): PointViewModel =>
  robotPointConverters.backendToPointViewModel({
    pointId: readString(point, 'pointId', ''),
    pointName: readString(point, 'pointName', `规划点${index + 1}`),
    pointType: readNumber(point, 'pointType', 0),
    position: point.position as BackendPosition,
    orientation: point.orientation as Quaternion,
    deletable: readBoolean(point, 'deletable'),
    visible: readBoolean(point, 'visible'),
    locked: readBoolean(point, 'locked'),
  } as BusinessPointDto);

/** Coordinates and heading side by side. The heading is a scene heading already. */
const readFlat = (point: RobotRecord, index: number): PointViewModel =>
  robotPointConverters.backendToPointViewModel({
    pointId: readString(point, ['pointId', 'id'], `point_${index + 1}`),
    pointName: readString(point, ['pointName', 'name'], `规划点${index + 1}`),
    pointType: readNumber(point, 'pointType', 0),
    position: { x: readNumber(point, 'x', 0), y: readNumber(point, 'y', 0), z: 0 },
    orientation: angleToQuaternion(readNumber(point, ['angle', 'theta', 'yaw'], 0)),
    deletable: readBoolean(point, 'deletable'),
    visible: readBoolean(point, 'visible'),
    locked: readBoolean(point, 'locked'),
  } as BusinessPointDto);

/** The recorded points of a frame, in its order. */
function readRecordedPoints(content: unknown): PointViewModel[] {
  const list = isRecord(content)
    ? (content.points ?? content.list ?? content.data ?? content)
    : content;
  return ensureRecordArray(list).flatMap((point, index) => {
    if (hasPose(point)) return [readPose(point, index)];
    return areNumbers(point, 'x', 'y', 'angle') ? [readFlat(point, index)] : [];
  });
}

/** None for a plan that the scene doesn't hold. */
function countVertices(id: string) {
  const plan = usePlanningStore.getState().graphics.find((graphic) => graphic.id === id);
  return plan && 'points' in plan ? plan.points.length : undefined;
}

/** A vertex of the route that the user is teaching by driving. */
export const structuredPoint: LocalMessageHandler = {
  execute({ content }) {
    const [point] = readRecordedPoints(content);
    const {
      recordPlanGraphicId: id,
      setSelectedId,
      setDrawingGraphicId,
    } = usePlanningStore.getState();
    if (!point || !id) return;
    const before = countVertices(id);
    // Another screen has taken the scene: what it selects is its own.
    if (before === undefined) return;
    setSelectedId(id);
    setDrawingGraphicId(id);
    sceneManager.addPlanningPointToDrawing({ x: point.x, y: point.y });
    const now = countVertices(id) ?? 0;
    if (now > before) sceneManager.updatePlanningVertexAngle(id, now - 1, point.angle);
  },
};
