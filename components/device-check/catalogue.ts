import type { AutoCheckItem } from './auto-items';
import type { ManualCheckItem } from './manual-items';

/** What a robot model can check, in cards of rows. */
export interface DeviceCheck {
  auto: AutoCheckItem[][];
  manual: ManualCheckItem[][];
}
