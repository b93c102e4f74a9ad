export { MapPage as default } from '../MapScreens';
