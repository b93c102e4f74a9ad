export { SpeechVolumeScreen as default } from '@/components/high-setting/SpeechVolumeScreen';
