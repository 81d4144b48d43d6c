import { useRouteParams } from '@/features/shared/editing/useRoute';
import { CashBankHubScreen } from '@/screens/cashbank/CashBankHubScreen';

export default function CashBank() {
  const add = useRouteParams().add === '1';
  // The sheet opens with the screen, so an address that comes to ask for it needs a new one.
  return <CashBankHubScreen key={`${add}`} initial={add ? 'banks' : undefined} addBank={add} />;
}
