export { CleanSevenDataScreen as default } from '@/components/clean-seven-data/CleanSevenDataScreen';
