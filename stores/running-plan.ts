import { logFailure } from '@/lib/log';
import type { PlanConverters } from '@/src/skiav1/converters/plans';
import type { PlanGraphicData, PlanningDto, WallDto } from '@/src/skiav1/converters/types';
import type { AreaPathGroup, SceneGraphic } from '@/src/skiav1/graphics/types';
import {
  getLiveOverlayStore,
  type LiveOverlayScope,
  type LivePlanningScene,
} from '@/src/skiav1/scene/live-overlay-store';

/** What the map shows of the plan that a robot is working on. */
export interface RunningPlan {
  plan: PlanningDto;
  walls: WallDto[];
  /** Coverage of an area plan. */
  areaPath?: (Omit<AreaPathGroup, 'pathWidth' | 'planArea'> & { pathWidth?: number }) | null;
}

/** For the requests behind it. Nobody asked for them: an alert could lie over the stop button. */
export const QUIET = { showBusinessError: false, noNetworkAlert: true };

const EMPTY: LivePlanningScene = { walls: [], areas: [], lines: [], areaPaths: [] };
const PARTS = ['walls', 'areas', 'lines', 'areaPaths'] as const;

export function buildPlanningSceneSnapshot(
  { plan, walls, areaPath }: RunningPlan,
  converters: PlanConverters,
  version: number,
  updatedAt: number,
): LivePlanningScene {
  const stamp = { version, updatedAt };
  const scene: LivePlanningScene = { walls: [], areas: [], lines: [], areaPaths: [] };
  for (const graphic of converters.backendPlanningToGraphics(plan, walls)) {
    const { id, visible = true } = graphic;
    const data = (graphic.data ?? {}) as Partial<PlanGraphicData>;
    const common = { id, mapId: data.mapId ?? '', visible, ...stamp };
    if (graphic.type === 'rect') {
      const { x, y, width, height } = graphic;
      const rotation = graphic.transform?.rotation ?? 0;
      scene.walls.push({ ...common, planId: data.planId ?? '', x, y, width, height, rotation });
    } else if (isOutline(graphic)) {
      const points = graphic.points.map(({ x, y }) => ({ x, y }));
      const planned = { ...common, planId: data.planId || id, planType: data.planType!, points };
      if (graphic.type === 'polygon') scene.areas.push(planned);
      else {
        const vertexAngles = (data.vertexMeta ?? []).map(({ angle }) => angle);
        scene.lines.push({ ...planned, vertexAngles });
      }
    }
  }
  if (areaPath) {
    const { planId, paths, pathWidth, visible } = areaPath;
    scene.areaPaths.push({ planId, paths, pathWidth, visible, ...stamp });
  }
  return scene;
}

const isOutline = (graphic: SceneGraphic) => graphic.type === 'polygon' || graphic.type === 'line';

/** A robot reports its task every few seconds, also with a plan that can't be had. */
const RETRY_MS = 30_000;

/** Draws the plan of the running task on one of the live overlays; robots and paths there stay. */
export function createRunningPlanDrawing(scope: LiveOverlayScope, converters: PlanConverters) {
  let shown = '';
  let loading: object | null = null;
  let missing = { key: '', until: 0 };
  let version = 0;
  const overlay = () => getLiveOverlayStore(scope).getState();
  const holdsPlan = () => PARTS.some((part) => overlay()[part].length > 0);

  function clear() {
    shown = '';
    missing = { key: '', until: 0 };
    // A load on its way no longer counts.
    loading = null;
    if (!holdsPlan()) return;
    version++;
    overlay().replacePlanningScene(EMPTY);
  }

  /**
   * Loads a plan once, and again only when the overlay has lost it meanwhile. `key` says which one, and
   * where it is looked for; "" is none. `load` gives null when the plan isn't there.
   */
  async function show(key: string, time: number, load: () => Promise<RunningPlan | null>) {
    if (!key || !overlay().visible) return clear();
    if (loading || (key === shown && holdsPlan())) return;
    if (key === missing.key && performance.now() < missing.until) return;
    const own = {};
    loading = own;
    try {
      const running = await load();
      if (loading !== own || !overlay().visible) return;
      if (!running) throw new Error('no such plan');
      const scene = buildPlanningSceneSnapshot(running, converters, ++version, time);
      shown = key;
      overlay().replacePlanningScene(scene);
    } catch (error) {
      logFailure('[task-status-live-planning]', error);
      if (loading !== own) return;
      // What shows is the plan before this one.
      clear();
      missing = { key, until: performance.now() + RETRY_MS };
    } finally {
      if (loading === own) loading = null;
    }
  }

  return { show, clear };
}
