import { paths } from '@/core/navigation/paths';
import { useDocAccess } from '@/features/documents/useDocAccess';
import { useGoBack } from '@/features/shared/editing/useGoBack';
import { useRecordRoute, useRouteParams } from '@/features/shared/editing/useRoute';
import { SaleEditorScreen } from '../editor/SaleEditorScreen';
import { SaleDetailScreen } from '../view/SaleDetailScreen';

export function NewExpense() {
  const { copy: copyOf } = useRouteParams();
  const close = useGoBack(paths.purchases);
  return <SaleEditorScreen target={{ id: null, docType: 'expense', copyOf }} onClose={close} onSaved={close} />;
}

/** The address of an expense opens its editor. Whoever may not change it is shown its page, as that of any bill. */
export function EditExpense() {
  const { id } = useRecordRoute();
  const close = useGoBack(paths.purchases);
  if (!useDocAccess().may('amend', 'expense')) return <SaleDetailScreen id={id} docType="expense" />;
  return <SaleEditorScreen target={{ id, docType: 'expense', edit: true }} onClose={close} onSaved={close} />;
}
