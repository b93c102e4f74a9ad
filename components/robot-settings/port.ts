import type { RobotParamModule } from '@/api/params';
import type { ApiResponse } from '@/lib/client';
import type { Order } from '@/lib/order';

export type { RobotParamModule };

/**
 * One robot's parameters, whichever way it is reached. It resolves with every answer, whatever its
 * code, and rejects without one. A module is one of `ROBOT_MODULES_CONFIG`.
 */
export interface ParameterPort {
  read(moduleType: number, signal?: AbortSignal): Promise<ApiResponse<RobotParamModule>>;
  /** Sends these keys alone. */
  write(moduleType: number, keys: RobotParamModule, order: Order): Promise<ApiResponse<unknown>>;
}
