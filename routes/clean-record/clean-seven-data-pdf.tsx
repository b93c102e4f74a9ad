export { CleanSevenDataPdfScreen as default } from '@/components/clean-seven-data-pdf/CleanSevenDataPdfScreen';
