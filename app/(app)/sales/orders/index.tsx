export { Placeholder as default } from '@/screens/shared/Placeholder';
