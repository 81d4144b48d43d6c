export { ChartOfAccountsScreen as default } from '@/screens/cashbank/chart/ChartOfAccountsScreen';
