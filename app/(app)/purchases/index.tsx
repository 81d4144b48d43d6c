import { PurchasesHubScreen } from '@/screens/documents/list/HubScreens';

export default function Purchases() {
  return <PurchasesHubScreen />;
}
