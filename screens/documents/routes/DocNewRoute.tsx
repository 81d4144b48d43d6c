import { docPaths } from '@/core/navigation/docPaths';
import type { DocType } from '@/domain/documents/documentTypes';
import { fromParams } from '@/features/documents/convert/convertPath';
import { useGoBack } from '@/features/shared/editing/useGoBack';
import { useReplace, useRouteParams } from '@/features/shared/editing/useRoute';
import { SaleEditorScreen } from '../editor/SaleEditorScreen';

/**
 * Page for a new document. The URL parameters tell what the form starts with, e.g. a copy of another document, or the
 * lines of an order. Saving replaces this page by the page of the saved document.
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
