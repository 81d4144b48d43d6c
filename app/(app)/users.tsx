export { UsersScreen as default } from '@/screens/team/UsersScreen';
