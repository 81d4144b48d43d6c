import { useRouteParams } from '@/features/shared/editing/useRoute';
import { CashBankHubScreen } from '@/screens/cashbank/CashBankHubScreen';

export default function CashBank() {
  const add = useRouteParams().add === '1';
  return <CashBankHubScreen initial={add ? 'banks' : undefined} addBank={add} />;
}
