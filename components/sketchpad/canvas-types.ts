import type { LocalFile } from '@/platform/file-part';
import type { SketchpadStroke, SketchpadTool } from './sketch';

export interface SketchpadCanvasProps {
  /** Address of the map's picture; "" shows none. */
  imageUri: string;
  tool: SketchpadTool;
  strokeColor: string;
  strokeSize: number;
  /** The oldest first. */
  strokes: readonly SketchpadStroke[];
  /** A line whose ends can still be moved. */
  editingLine: SketchpadStroke | null;
  /** Another number fits the picture into the view again. */
  viewResetToken: number;
  onCommitStroke: (stroke: SketchpadStroke) => void;
  /** A line has just been drawn, or moved. */
  onChangeEditingLine: (line: SketchpadStroke) => void;
  /**
   * The picture of this address shows, or never will: then the former one stays. Told in one step with
   * the new picture, and again for an address that comes back while its picture still shows.
   */
  onImage: (uri: string, isShown: boolean) => void;
}

export interface SketchpadCanvasHandle {
  /**
   * Ends whatever a finger is doing: a stroke reaches `onCommitStroke`. Gives the line under edit as it
   * is by now.
   */
  flushInteractivePreview(): { editingLine: SketchpadStroke | null };
  /**
   * The picture with the strokes of the last render and the line under edit over it, in its own size.
   * Rejects with a text for the user.
   */
  exportSnapshotFile(): Promise<LocalFile>;
}
