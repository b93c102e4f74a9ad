export { PointEditor as default } from '../MapScreens';
