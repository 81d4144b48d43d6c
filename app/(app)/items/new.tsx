export { NewItem as default } from '@/screens/items/NewItem';
