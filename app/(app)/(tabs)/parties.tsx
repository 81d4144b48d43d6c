export { PartiesScreen as default } from '@/screens/parties/PartiesScreen';
