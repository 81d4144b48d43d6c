import { useCallback, useState } from 'react';
import { usePlatform } from '@/core/app/accessors';
import { useToday } from '@/core/calendar/clock';
import { useCompanyData } from '@/core/company/companyContext';
import { usePermissions } from '@/core/company/permissions';
import { useRepoQuery } from '@/core/company/useRepoQuery';
import { useT } from '@/core/messages/useT';
import { ItemRepository } from '@/data/items/itemRepository';
import { ItemTransactions, type ItemTxnRow } from '@/data/stock/itemTransactions';
import { readQuery } from '@/data/store/readQuery';
import { Perm } from '@/domain/company/permissions';
import { saveWorkbook, workbookName } from '../../printing/output/saveWorkbook';
import { docFamilyOf } from '../../shared/documents/docFamily';
import { useWindowedList } from '../../shared/lists/useWindowedList';
import { type ItemTxnText, type ItemTxnTextOptions, itemTxnSheetRows, itemTxnText } from './itemTxnText';

const MOST_EXPORTED_ROWS = 100_000;

interface Options extends Omit<ItemTxnTextOptions, 'twoUnits'> {
  readonly itemId: string | null;
  readonly itemName: string;
  /** Null for all godowns. */
  readonly branchId: string | null;
}

export type ListedItemTxn = ItemTxnRow;
export type ItemTransactionList = ReturnType<typeof useItemTransactions>;

/** The history of one item, latest first: documents, opening stock, adjustments and transfers. */
export function useItemTransactions({ itemId, itemName, branchId, showGodown, baseUnit, fmtQty }: Options) {
  const t = useT();
  const { files } = usePlatform();
  const { db, companyId } = useCompanyData();
  const { can } = usePermissions();
  const showCost = can(Perm.costView);
  const units = useRepoQuery(itemId ? ItemRepository.unitChoicesQuery([itemId]) : null, ItemRepository.mapUnitChoices);
  const twoUnits = units.data[itemId ?? ''];
  const today = useToday();
  const [search, setSearch] = useState('');
  const filter = { search, branchId, today };
  const list = useWindowedList({
    listKey: [itemId, branchId, search].join('|'),
    windowQuery: (limit, offset) => ItemTransactions.windowQuery(companyId, itemId ?? '', limit, offset, filter),
    mapWindow: ItemTransactions.mapWindow,
    countQuery: itemId ? ItemTransactions.countQuery(companyId, itemId, filter) : null,
  });

  const text = useCallback(
    (row: ItemTxnRow): ItemTxnText => {
      // The price on a purchase is a cost, hidden from users who may not see costs.
      const texts = itemTxnText(row, t, { showGodown, baseUnit, twoUnits, fmtQty });
      return showCost || docFamilyOf(row.docType) !== 'purchases' ? texts : { ...texts, price: null };
    },
    [t, showGodown, baseUnit, twoUnits, fmtQty, showCost],
  );

  /** Saves the rows that match the search as an Excel file. Throws if reading or saving fails. */
  async function exportExcel() {
    if (!can(Perm.reportsExport)) return { ok: false, message: 'err_noPermission' } as const;
    if (!files) return { ok: false, message: 'report_err_noFiles' } as const;
    const all = ItemTransactions.windowQuery(companyId, itemId ?? '', MOST_EXPORTED_ROWS, 0, filter);
    const saved = await saveWorkbook(files, {
      sheet: t('itx_xlsSheet'),
      rows: itemTxnSheetRows(itemName, await readQuery(db, all, ItemTransactions.mapRows), text, t),
      fileName: workbookName(t('itx_xlsFile'), today),
    });
    return { ok: true, savedAs: saved?.fileName ?? null } as const;
  }

  return {
    ...list,
    canExport: can(Perm.reportsExport) && files !== undefined,
    exportExcel,
    onVisible: list.setVisibleRange,
    text,
    search,
    setSearch,
    empty: list.total === 0 && search.trim() === '',
  };
}
