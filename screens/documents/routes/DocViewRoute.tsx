import { docPaths } from '@/core/navigation/docPaths';
import type { DocType } from '@/domain/documents/documentTypes';
import { useGoBack } from '@/features/shared/editing/useGoBack';
import { useRecordRoute } from '@/features/shared/editing/useRoute';
import { SaleEditorScreen } from '../editor/SaleEditorScreen';
import { SaleDetailScreen } from '../view/SaleDetailScreen';

/** The page of a stored document, or its editor. */
export function DocViewRoute({ docType }: { readonly docType: DocType }) {
  const { id, edit } = useRecordRoute();
  const close = useGoBack(docPaths(docType).view(id));
  if (!edit) return <SaleDetailScreen id={id} docType={docType} />;
  return <SaleEditorScreen target={{ id, docType, edit }} onClose={close} onSaved={close} />;
}
