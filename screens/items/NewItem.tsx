import { paths } from '@/core/navigation/paths';
import { useGoBack } from '@/features/shared/editing/useGoBack';
import { useRouteParams } from '@/features/shared/editing/useRoute';
import { ItemEditorScreen } from './editor/ItemEditorScreen';

/** Page to create an item: goods, or a service if the address has `kind=service`. */
export function NewItem() {
  const kind = useRouteParams().kind === 'service' ? 'service' : 'goods';
  return <ItemEditorScreen target={{ id: null, kind }} onClose={useGoBack(paths.items)} />;
}
