import { PurchasesHubScreen } from '@/screens/documents/list/HubScreens';

export default function ExpensesRoute() {
  return <PurchasesHubScreen initial="expenses" />;
}
