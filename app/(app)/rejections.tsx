export { RejectionsScreen as default } from '@/screens/rejections/RejectionsScreen';
