import { CashBankHubScreen } from '@/screens/cashbank/CashBankHubScreen';

export default function Cheques() {
  return <CashBankHubScreen initial="cheques" />;
}
