import { docPaths } from '@/core/navigation/docPaths';
import type { DocType } from '@/domain/documents/documentTypes';
import { fromParams } from '@/features/documents/convert/convertPath';
import { useGoBack } from '@/features/shared/editing/useGoBack';
import { useReplace, useRouteParams } from '@/features/shared/editing/useRoute';
import { SaleEditorScreen } from '../editor/SaleEditorScreen';

/**
 * Page for a new document. According to its address, it starts empty, as a copy, from orders or challans, or as the
 * return of a bill. Saving replaces this page by that of the document.
 */
export function DocNewRoute({ docType }: { readonly docType: DocType }) {
  const query = useRouteParams();
  const { list, view } = docPaths(docType);
  const replace = useReplace();
  return (
    <SaleEditorScreen
      target={{ id: null, docType, copyOf: query.copy, returnOf: query.returnOf, from: fromParams(query) }}
      onClose={useGoBack(list)}
      onSaved={(id) => replace(view(id))}
    />
  );
}
