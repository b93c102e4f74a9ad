export { CleanLevelScreen as default } from '@/components/clean-level/CleanLevelScreen';
