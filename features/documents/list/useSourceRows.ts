import { useCallback } from 'react';
import { useRepoQuery } from '@/core/company/useRepoQuery';
import type { InvoiceListRow } from '@/data/documents/invoiceList';
import { InvoiceRepository } from '@/data/documents/invoiceRepository';
import { sourceRow } from '../convert/sourceRow';

/** The documents that were made from the listed estimates, orders or challans, read with one query for all rows. */
export function useSourceRows(rows: readonly InvoiceListRow[], today: string) {
  const billed = rows.filter(({ linkCount }) => linkCount > 0).map(({ id }) => id);
  const read = useRepoQuery(
    billed.length > 0 ? InvoiceRepository.sourceLinksQuery(billed) : null,
    InvoiceRepository.mapSourceLinks,
  );
  const { data, isFetching } = read;
  /**
   * Returns null while the documents made from the row are loading. Otherwise a converted estimate would be shown as
   * "Open" for a moment.
   */
  const sourceRowOf = useCallback(
    (row: InvoiceListRow) => {
      const links = data.filter(({ sourceId }) => sourceId === row.id);
      return isFetching && links.length < row.linkCount ? null : sourceRow(row, links, today);
    },
    [data, isFetching, today],
  );
  return { read, sourceRowOf };
}
