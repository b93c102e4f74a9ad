export { RemoteControl as default } from '../RemoteControl';
