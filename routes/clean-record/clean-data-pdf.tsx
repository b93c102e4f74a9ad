export { CleanDataPdfScreen as default } from '@/components/clean-data-pdf/CleanDataPdfScreen';
