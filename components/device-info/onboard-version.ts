import { productCodeOf } from '@/config/robots/models';

/** Robots of this product code have no front end of their own whose version would tell anything. */
const WITHOUT_FRONT_END = '04';

export const hasOnboardVersion = (serial?: string) => productCodeOf(serial) !== WITHOUT_FRONT_END;
