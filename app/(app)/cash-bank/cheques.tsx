import { useRouteParams } from '@/features/shared/editing/useRoute';
import { CashBankHubScreen } from '@/screens/cashbank/CashBankHubScreen';

export default function Cheques() {
  return <CashBankHubScreen initial="cheques" chequesOf={useRouteParams().of} />;
}
