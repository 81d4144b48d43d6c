import { useEffect } from 'react';
import { useCompanyData } from '@/core/company/companyContext';
import { useRecordQuery } from '@/core/company/useRepoQuery';
import { useLayoutClass } from '@/core/theme/accessors';
import type { InvoiceListRow } from '@/data/documents/invoiceList';
import { InvoiceRepository } from '@/data/documents/invoiceRepository';
import type { RowWindow } from '@/data/store/window';
import { periodToReveal } from '../../shared/lists/periods';
import { moveSelection, neighbourAfterRemoval, presentationOf } from '../../shared/lists/selection';
import type { ChangeList, SalesListState } from './listStore';
import { isTableDocType } from './salesColumns';

interface Surroundings extends RowWindow<InvoiceListRow> {
  readonly today: string;
  readonly fyStartMonth: number;
}

/** The selected document of a list, for layouts that show it beside the rows. */
export function useListSelection(state: SalesListState, change: ChangeList, around: Surroundings) {
  const { docType, filter, selectedId, cleared, reveal } = state;
  const { rows, offset, today, fyStartMonth } = around;
  const { companyId } = useCompanyData();
  const layout = useLayoutClass();
  const presentation = presentationOf(layout);
  const ids = () => rows.map(({ id }) => id);

  const atHand = rows.find(({ id }) => id === selectedId);
  const elsewhere = useRecordQuery(
    selectedId && !atHand ? InvoiceRepository.invoicesQuery({ companyId, docType, id: selectedId, limit: 1 }) : null,
    InvoiceRepository.mapRows,
  );
  const selected = atHand ?? elsewhere.data[0] ?? null;

  const selectsFirst = presentation === 'split' && !isTableDocType(docType) && offset === 0 && !selectedId && !cleared;
  const firstId = selectsFirst ? rows[0]?.id : undefined;
  useEffect(() => {
    if (firstId) change({ selectedId: firstId });
  }, [firstId, change]);

  const revealedDay = selected?.id === reveal ? selected.docDate : null;
  useEffect(() => {
    if (!revealedDay) return;
    const period = periodToReveal(filter.period, revealedDay, today, fyStartMonth, filter) ?? filter.period;
    change({ reveal: null, filter: { ...filter, period } });
  }, [revealedDay, filter, today, fyStartMonth, change]);

  return {
    layout,
    presentation,
    selectedId,
    selected,
    select: (id: string | null) => change({ selectedId: id, cleared: id === null, reveal: null }),
    reveal: (id: string) => change({ selectedId: id, cleared: false, reveal: id }),
    move(step: number): string | null {
      const next = moveSelection(ids(), selectedId, step);
      if (next) change({ selectedId: next, cleared: false });
      return next;
    },
    selectNeighbourOf: (id: string) => change({ selectedId: neighbourAfterRemoval(ids(), id), cleared: false }),
  };
}
