export { GodownManagementScreen as default } from '@/screens/stock/godowns/GodownManagementScreen';
