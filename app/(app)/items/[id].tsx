import { paths } from '@/core/navigation/paths';
import { useGoBack } from '@/features/shared/editing/useGoBack';
import { useRecordRoute, useRouteParams } from '@/features/shared/editing/useRoute';
import { ItemDetailScreen } from '@/screens/items/detail/ItemDetailScreen';
import { ItemEditorScreen } from '@/screens/items/editor/ItemEditorScreen';

export default function ItemRoute() {
  const { id, edit } = useRecordRoute();
  const toOpening = useRouteParams().to === 'opening';
  const close = useGoBack(paths.itemEdit(id));
  return edit ? <ItemEditorScreen target={{ id, toOpening }} onClose={close} /> : <ItemDetailScreen id={id} />;
}
