export { Placeholder as default } from '@/screens/shared/page/Placeholder';
