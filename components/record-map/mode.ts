import type { Href } from 'expo-router';
import type { MapSceneState } from '@/components/map-scene/use-map-scene';
import type { ApiResponse } from '@/lib/client';
import type { Order } from '@/lib/order';
import type { LiveOverlayScope } from '@/src/skiav1/scene/live-overlay-store';
import type { SceneManager } from '@/src/skiav1/scene/manager';
import type { RecordMapCommand, RecordMapDraft } from './record-map';

/** The recording as the screen knows it by now: settled by the user, then as the robot says. */
interface ShownRecording extends RecordMapDraft {
  /** The map that it extends, or "". */
  originMapId: string;
}

interface SceneOptions {
  isExtension: boolean;
  isRecording: boolean;
  originMapId: string;
  setUp(manager: SceneManager): void;
}

/** Everything that recordings over the fleet server and on the robot don't share. */
export interface RecordMapMode {
  scope: LiveOverlayScope;
  /** The list of maps, to which every way out leads. */
  list: Href;
  useRobotId(): string;
  /** `status` is the recording's own. */
  useIsRecording(robotId: string, status?: number): boolean;
  /** The map that an extension begins with; `param` comes with the address. */
  useOriginMapId(param: string): string;
  useScene(options: SceneOptions): MapSceneState;
  /** How often the robot has reported the map since the last start. Also keeps what the frames bring. */
  usePushCount(isRecording: boolean): number;
  /** The robot still works on an extension, though it doesn't record. */
  mergesLater: boolean;
  /** The map is not there to be seen yet. */
  isGenerating(scene: MapSceneState, status?: number): boolean;
  /** Under what name an extension begins; nothing when it can't begin. */
  nameExtension(shown: ShownRecording, draft: RecordMapDraft): Promise<string | undefined>;
  send(
    status: RecordMapCommand,
    draft: RecordMapDraft,
    shown: ShownRecording,
    robotId: string,
    order: Order,
  ): Promise<ApiResponse<unknown>>;
  /** The map is saved; `message` is what the answer said, or "". */
  afterFinish(message: string, robotId: string): Promise<void>;
}
