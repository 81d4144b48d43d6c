import { paths } from '@/core/navigation/paths';
import { useGoBack } from '@/features/shared/editing/useGoBack';
import { useRecordRoute, useRouteParams } from '@/features/shared/editing/useRoute';
import { SaleEditorScreen } from '../editor/SaleEditorScreen';

export function NewExpense() {
  const { copy: copyOf } = useRouteParams();
  const close = useGoBack(paths.purchases);
  return <SaleEditorScreen target={{ id: null, docType: 'expense', copyOf }} onClose={close} onSaved={close} />;
}

/** An expense has no page of its own: its address opens the editor. */
export function EditExpense() {
  const { id } = useRecordRoute();
  const close = useGoBack(paths.purchases);
  return <SaleEditorScreen target={{ id, docType: 'expense', edit: true }} onClose={close} onSaved={close} />;
}
