import { docPaths } from '@/core/navigation/docPaths';
import type { DocType } from '@/domain/documents/documentTypes';
import { fromParams } from '@/features/documents/convert/convertPath';
import { useGoBack } from '@/features/shared/editing/useGoBack';
import { useReplace, useRouteParams } from '@/features/shared/editing/useRoute';
import { SaleEditorScreen } from '../editor/SaleEditorScreen';

/** A new document: a blank one, a copy, one made from others, or the return of a bill. Once saved, its page takes the editor's place. */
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
