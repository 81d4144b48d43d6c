export { MoreScreen as default } from '@/screens/shell/MoreScreen';
