/*
 * Combines the filters of a report with a list that loads its rows in windows. The period and
 * godown chosen in the report form the filter, which goes into both the row query and the count
 * query. The loaded rows then get their godown labels, and `rowAt` finds a row by its position in
 * the whole list.
 */
import { useCallback, useMemo } from 'react';
import { useCompanyData } from '@/core/company/companyContext';
import { allReads } from '@/core/company/useRepoQuery';
import { useT } from '@/core/messages/useT';
import {
  type StockTransferFilter,
  type StockTransferListRow,
  StockTransferRepository,
} from '@/data/stock/stockTransferRepository';
import { useReport } from '../../reports/run/useReport';
import { useWindowedList } from '../../shared/lists/useWindowedList';
import { plainText } from '../../shared/values/plainText';
import { useTransferDeletion } from './useTransferDeletion';
import { useTransferGate } from './useTransferGate';
import { type TransferChannel, useTransferShare } from './useTransferShare';

export type { StockTransferListRow };

export type StockTransferList = ReturnType<typeof useStockTransfers>;

/** The stock transfers of a company, latest first. They can be deleted, but not changed. */
export function useStockTransfers() {
  const { companyId } = useCompanyData();
  const t = useT();
  const gate = useTransferGate();
  const { canShare, share } = useTransferShare();
  // The report provides the filters, printing and export. The rows of the list are read from the device.
  const report = useReport('stock_transfer');
  const { periods, period, setPeriod, range } = report;
  // `||` also turns an empty string into null, which `??` would let through as a godown id.
  const godownId = report.filters.branch_id || null;
  const filter: StockTransferFilter = { ...range, godownId };
  // The key is the filter as text, so it changes whenever the period or godown does. The count
  // query is null while godowns are switched off.
  const list = useWindowedList({
    listKey: JSON.stringify(filter),
    windowQuery: (limit, offset) => StockTransferRepository.listQuery(companyId, limit, offset, filter),
    mapWindow: StockTransferRepository.mapWindow,
    countQuery: gate.enabled ? StockTransferRepository.countQuery(companyId, filter) : null,
  });

  // Undefined if no godown is the default. No row then matches, and the names stay as stored.
  const mainId = gate.godowns.find(({ isDefault }) => isDefault)?.id;
  const { rows: stored, offset } = list;
  const rows = useMemo(() => {
    // Marks the main godown, unless its name already says that it is the main one.
    const saysMain = (name: string) => plainText(name) === plainText(t('godown_mainBadge'));
    const labelled = (id: string, name: string) =>
      id === mainId && !saysMain(name) ? t('xferStock_mainLabel', { name }) : name;
    return stored.map((row) => ({
      ...row,
      fromGodown: labelled(row.fromGodownId, row.fromGodown),
      toGodown: labelled(row.toGodownId, row.toGodown),
    }));
  }, [stored, mainId, t]);
  // `index` counts from the start of the whole list, but `rows` holds only the loaded window. With
  // an offset of 100, index 103 reads `rows[3]`, while index 99 reads `rows[-1]` and gives null.
  const rowAt = useCallback((index: number) => rows[index - offset] ?? null, [rows, offset]);

  // `loading` follows the gate alone, so it does not tell whether the rows are still being read.
  return {
    ...allReads(gate, list),
    loading: gate.isLoading,
    enabled: gate.enabled,
    godowns: gate.godowns,
    godownId,
    setGodown: (id: string | null) => report.setFilter('branch_id', id),
    periods,
    period,
    setPeriod,
    range,
    report,
    listKey: list.listKey,
    total: list.total,
    rowAt,
    onVisible: list.setVisibleRange,
    canTransfer: gate.canTransfer,
    deletion: useTransferDeletion(),
    canShare,
    share: (row: StockTransferListRow, channel: TransferChannel) => share(row.id, channel),
  };
}
