export type Roots = typeof import('@shopify/react-native-skia/lib/typescript/src/sksg/Reconciler');
export type Recorders =
  typeof import('@shopify/react-native-skia/lib/typescript/src/sksg/Recorder/ReanimatedRecorder');
export type Visitors =
  typeof import('@shopify/react-native-skia/lib/typescript/src/sksg/Recorder/Visitor');

/*
 * What the drawing library doesn't hand out itself. Phones bundle its sources and browsers its build:
 * each must take them from there, or they would be loaded twice.
 */

export const { SkiaSGRoot }: Roots = require('@shopify/react-native-skia/src/sksg/Reconciler');
export const {
  ReanimatedRecorder,
}: Recorders = require('@shopify/react-native-skia/src/sksg/Recorder/ReanimatedRecorder');
export const { visit }: Visitors = require('@shopify/react-native-skia/src/sksg/Recorder/Visitor');
