/** Faces right at heading 0. */
export const CLEANER_ROBOT_IMAGE_SOURCE: number = require('../images/robot-cleaner.png');
