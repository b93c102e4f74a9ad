export { SettingsWorkshop as default } from '../SettingsWorkshop';
