export { ItemsScreen as default } from '@/screens/items/list/ItemsScreen';
