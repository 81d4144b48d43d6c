export { BankViewScreen as default } from '@/screens/cashbank/banks/BankViewScreen';
