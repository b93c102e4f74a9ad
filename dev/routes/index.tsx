export { MapWorkshop as default } from '../MapWorkshop';
