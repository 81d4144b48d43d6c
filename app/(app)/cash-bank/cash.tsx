import { useRouteParams } from '@/features/shared/editing/useRoute';
import { CashBankHubScreen } from '@/screens/cashbank/CashBankHubScreen';

export default function CashInHand() {
  const adjust = useRouteParams().adjust === '1';
  // The sheet opens with the screen, so an address that comes to ask for it needs a new one.
  return <CashBankHubScreen key={`${adjust}`} initial="cash" adjust={adjust} />;
}
