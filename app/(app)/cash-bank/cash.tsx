import { useRouteParams } from '@/features/shared/editing/useRoute';
import { CashBankHubScreen } from '@/screens/cashbank/CashBankHubScreen';

export default function CashInHand() {
  return <CashBankHubScreen initial="cash" adjust={useRouteParams().adjust === '1'} />;
}
