import { paths } from '@/core/navigation/paths';
import { useGoBack } from '@/features/shared/editing/useGoBack';
import { useRecordRoute } from '@/features/shared/editing/useRoute';
import { ItemDetailScreen } from '@/screens/items/detail/ItemDetailScreen';
import { ItemEditorScreen } from '@/screens/items/editor/ItemEditorScreen';

export default function ItemRoute() {
  const { id, edit } = useRecordRoute();
  const close = useGoBack(paths.itemEdit(id));
  return edit ? <ItemEditorScreen target={{ id }} onClose={close} /> : <ItemDetailScreen id={id} />;
}
