import type { Order } from '@/lib/order';

/** For tests that send a command past the app. */
export const order = {} as Order;
