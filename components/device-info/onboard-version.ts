/** Robots of this product code have no front end of their own whose version would tell anything. */
const WITHOUT_FRONT_END = '04';

export const hasOnboardVersion = (serial?: string) => serial?.slice(9, 11) !== WITHOUT_FRONT_END;
