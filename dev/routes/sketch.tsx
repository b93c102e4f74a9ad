export { SketchWorkshop as default } from '../SketchWorkshop';
