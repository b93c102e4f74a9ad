export { SceneWorkshop as default } from '../SceneWorkshop';
