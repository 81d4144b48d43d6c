import { paths } from '@/core/navigation/paths';
import { useGoBack } from '@/features/shared/editing/useGoBack';
import { useRouteParams } from '@/features/shared/editing/useRoute';
import { PartyEditorScreen } from '@/screens/parties/editor/PartyEditorScreen';

export default function NewParty() {
  const { kind, name } = useRouteParams();
  const start = kind === 'supplier' || kind === 'both' ? kind : undefined;
  return <PartyEditorScreen target={{ id: null, kind: start, name }} onClose={useGoBack(paths.parties)} />;
}
