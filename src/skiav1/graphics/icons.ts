import type { ImageSourcePropType } from 'react-native';
import type { TextKey } from '@/locales';

/** How lists show a plan: by plan type, for the drawn and recorded ones alone. */
export const planTypeTextObj: Readonly<Record<number, TextKey>> = {
  0: 't_draw_route',
  1: 't_record_route',
  2: 't_draw_area',
  3: 't_record_area',
};

export const planTypeImgObj: Readonly<Record<number, ImageSourcePropType>> = {
  0: require('../images/plan-draw-route.png'),
  1: require('../images/plan-record-route.png'),
  2: require('../images/plan-draw-area.png'),
  3: require('../images/plan-record-area.png'),
};

/** How a clean job ended, by its status: 7 finished, 4 cancelled, 8 in error. */
export const planStatusObj: Readonly<Record<number, ImageSourcePropType>> = {
  7: require('../images/job-finished.png'),
  4: require('../images/job-canceled.png'),
  8: require('../images/job-error.png'),
};
