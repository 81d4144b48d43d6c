import { type ReactNode, useCallback, useState } from 'react';
import { useT } from '@/core/messages/useT';
import { docPaths } from '@/core/navigation/docPaths';
import type { DocType } from '@/domain/documents/documentTypes';
import { docTypeLabels } from '@/features/documents/labels';
import type { ListedDocument } from '@/features/documents/list/rowTexts';
import { useSalesList } from '@/features/documents/list/useSalesList';
import { useSaleCommands } from '@/features/documents/view/useSaleCommands';
import type { DocFamily } from '@/features/shared/documents/docFamily';
import { useNavigate } from '@/features/shared/editing/useRoute';
import { CompanyHeader } from '@/ui/page/CompanyHeader';
import { Page } from '@/ui/page/Page';
import { useConvert } from '../convert/useConvert';
import { SaleActionSheets } from '../view/SaleActionSheets';
import { SaleRowActionsSheet } from './SaleRowActionsSheet';
import { SalesRows } from './SalesRows';

export interface SalesScreenProps {
  readonly top?: ReactNode;
  readonly family?: DocFamily;
  readonly docType?: DocType;
}

/** The list of one type of document. */
export function SalesScreen({ top, ...of }: SalesScreenProps) {
  const t = useT();
  const navigate = useNavigate();
  const list = useSalesList({ navigate, ...of });
  const { docType, canCreate } = list;
  const labels = docTypeLabels(docType, list.family);
  const commands = useSaleCommands();
  const convert = useConvert({ ...list, cancel: commands.cancel });
  const [menuRow, setMenuRow] = useState<ListedDocument | null>(null);
  const open = useCallback((id: string) => navigate(docPaths(docType).view(id)), [navigate, docType]);
  return (
    <Page
      header={top ?? <CompanyHeader title={t(labels.title)} />}
      fab={canCreate && !list.isFirstUse && { label: t(labels.newDoc), onPress: () => list.openNew() }}
    >
      <SalesRows
        list={list}
        onOpen={open}
        onLongPress={setMenuRow}
        onConvert={convert.start}
        convertLabel={convert.label}
      />
      {menuRow && <SaleRowActionsSheet row={menuRow} onClose={() => setMenuRow(null)} c={commands} />}
      <SaleActionSheets c={commands} />
      {convert.sheets}
    </Page>
  );
}
