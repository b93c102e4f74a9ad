/*
 * Loads the library's root, recorder and visitor from its built modules for browsers, under the
 * types that phones use.
 */
import type { Recorders, Roots, Visitors } from './skia-parts';

export const {
  SkiaSGRoot,
}: Roots = require('@shopify/react-native-skia/lib/module/sksg/Reconciler');
export const {
  ReanimatedRecorder,
}: Recorders = require('@shopify/react-native-skia/lib/module/sksg/Recorder/ReanimatedRecorder');
export const {
  visit,
}: Visitors = require('@shopify/react-native-skia/lib/module/sksg/Recorder/Visitor');
