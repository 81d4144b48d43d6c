/*
 * Finds the selected document of a list, even when its row is not among the loaded ones, and makes
 * the list show a document that lies outside its period. Revealing takes two steps: the id is
 * stored first, and once the document's date is known, an effect adapts the period.
 */
import { useEffect } from 'react';
import { useCompanyData } from '@/core/company/companyContext';
import { useRecordQuery } from '@/core/company/useRepoQuery';
import type { InvoiceListRow } from '@/data/documents/invoiceList';
import { InvoiceRepository } from '@/data/documents/invoiceRepository';
import { periodToReveal } from '../../shared/lists/periods';
import { type SelectableList, useRowSelection } from '../../shared/lists/useRowSelection';
import type { ChangeList, SalesListState } from './listStore';
import { isTableDocType } from './salesColumns';

interface Surroundings extends SelectableList<InvoiceListRow> {
  readonly today: string;
  readonly fyStartMonth: number;
}

/**
 * The selected document of a list. `reveal` selects a document and changes the period if the list would not show it.
 */
export function useListSelection(state: SalesListState, change: ChangeList, around: Surroundings) {
  const { docType, filter, reveal } = state;
  const { today, fyStartMonth, ...list } = around;
  const { companyId } = useCompanyData();
  const selectsFirst = !isTableDocType(docType);
  // Any other selection ends a pending reveal, so a document that loads late cannot change the
  // period any more.
  const selection = useRowSelection(state, (to) => change({ ...to, reveal: null }), { ...list, selectsFirst });
  const { selectedId } = selection;
  // Runs only for a selected id that the list has no row for.
  const unlistedRow = useRecordQuery(
    selectedId && !selection.selected
      ? InvoiceRepository.invoicesQuery({ companyId, docType, id: selectedId, limit: 1 })
      : null,
    InvoiceRepository.mapRows,
  );
  const selected = selection.selected ?? unlistedRow.data[0] ?? null;

  const revealedDay = selected?.id === reveal ? selected.docDate : null;
  useEffect(() => {
    if (!revealedDay) return;
    const period = periodToReveal(filter.period, revealedDay, today, fyStartMonth, filter) ?? filter.period;
    // Clearing reveal together with the period makes this happen once; otherwise the effect would
    // override the next period the user chooses.
    change({ reveal: null, filter: { ...filter, period } });
  }, [revealedDay, filter, today, fyStartMonth, change]);

  return {
    ...selection,
    selected,
    reveal: (id: string) => change({ selectedId: id, cleared: false, reveal: id }),
  };
}
