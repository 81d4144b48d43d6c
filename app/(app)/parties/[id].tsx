import { paths } from '@/core/navigation/paths';
import { useGoBack } from '@/features/shared/editing/useGoBack';
import { useRecordRoute } from '@/features/shared/editing/useRoute';
import { PartyDetailScreen } from '@/screens/parties/detail/PartyDetailScreen';
import { PartyEditorScreen } from '@/screens/parties/editor/PartyEditorScreen';

export default function PartyRoute() {
  const { id, edit } = useRecordRoute();
  const close = useGoBack(paths.partyEdit(id));
  return edit ? <PartyEditorScreen target={{ id }} onClose={close} /> : <PartyDetailScreen id={id} />;
}
