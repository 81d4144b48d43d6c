import { useT } from '@/core/messages/useT';
import type { DocType } from '@/domain/documents/documentTypes';
import { docTypeLabels } from '@/features/documents/labels';
import { docFamilyOf } from '@/features/shared/documents/docFamily';
import { useGoBack } from '@/features/shared/editing/useGoBack';
import { PageHeader } from '@/ui/page/PageHeader';
import { SalesScreen } from '../list/SalesScreen';

/** The list of one type of document, as a page of its own. */
export function DocListRoute({ docType }: { readonly docType: DocType }) {
  const title = useT()(docTypeLabels(docType, docFamilyOf(docType)).title);
  return <SalesScreen docType={docType} top={<PageHeader title={title} onBack={useGoBack()} />} />;
}
