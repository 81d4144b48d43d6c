import { PurchasesHubScreen } from '@/screens/documents/list/HubScreens';

export default function PaymentsOutRoute() {
  return <PurchasesHubScreen initial="payments" />;
}
