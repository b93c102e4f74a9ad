export { SketchpadScreen as default } from '@/components/sketchpad/SketchpadScreen';
