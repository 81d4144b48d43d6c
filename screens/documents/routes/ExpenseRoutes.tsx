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

/** Opens an expense in its editor. Users who may not edit it see its page instead. */
export function EditExpense() {
  const { id } = useRecordRoute();
  const close = useGoBack(paths.purchases);
  if (!useDocAccess().may('amend', 'expense')) return <SaleDetailScreen id={id} docType="expense" />;
  return <SaleEditorScreen target={{ id, docType: 'expense', edit: true }} onClose={close} onSaved={close} />;
}
