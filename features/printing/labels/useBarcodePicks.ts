import { useMemo, useState } from 'react';
import { useCompanyData } from '@/core/company/companyContext';
import { allReads, useRecordQuery } from '@/core/company/useRepoQuery';
import { BatchSerialRepository } from '@/data/stock/batchSerialRepository';
import type { BatchSerialSettings } from '../../stock/tracking/trackingSettings';
import { type BarcodeForm, type BarcodeFormAction, barcodePendingPick } from './barcodeForm';
import { type BarcodeBatchSelect, barcodeBatchRows, barcodeSerialRows, initBarcodeBatchSelect } from './barcodePicks';

const { batchesQuery, mapBatches, serialsQuery, mapSerials } = BatchSerialRepository;

const newDialog = (key: string | null) => ({ key, closed: false, selection: initBarcodeBatchSelect() });

/**
 * The dialogs for picking a batch or a serial number. A dialog opens by itself when a line of the label needs it. Once
 * closed, it stays closed until `askAgain` is called or the label needs another pick.
 */
export function useBarcodePicks(
  form: BarcodeForm,
  cfg: BatchSerialSettings,
  reduce: (action: BarcodeFormAction) => void,
) {
  const { companyId } = useCompanyData();
  const pending = barcodePendingPick(form);
  const needed = pending && cfg[pending] ? pending : null;
  const itemId = form.item?.id ?? '';
  const key = needed && `${itemId}:${needed}`;
  const [dialog, setDialog] = useState(() => newDialog(key));
  if (dialog.key !== key) setDialog(newDialog(key));
  const { selection } = dialog;
  const pick = dialog.closed ? null : needed;

  const batches = useRecordQuery(pick === 'batch' ? batchesQuery(companyId, itemId) : null, mapBatches);
  const serials = useRecordQuery(pick === 'serial' ? serialsQuery(companyId, itemId) : null, mapSerials);
  const batchRows = useMemo(() => barcodeBatchRows(selection, batches.data), [selection, batches.data]);
  const serialRows = useMemo(() => barcodeSerialRows(serials.data), [serials.data]);

  const actions = useMemo(() => {
    const change = (changes: Partial<BarcodeBatchSelect>) =>
      setDialog((before) => ({ ...before, selection: { ...before.selection, ...changes } }));
    return {
      setSearch: (search: string) => change({ search }),
      setShowOutOfStock: (showOutOfStock: boolean) => change({ showOutOfStock }),
      select: (selectedId: string) => change({ selectedId }),
      close: () => setDialog((before) => ({ ...before, closed: true })),
    };
  }, []);
  const { select, close } = actions;
  const selected = ({ id }: { readonly id: string }) => id === selection.selectedId;

  return {
    pick,
    askAgain: () => setDialog(newDialog(null)),
    batchDialog: {
      ...actions,
      open: pick === 'batch',
      read: allReads(batches),
      state: selection,
      rows: batchRows,
      save() {
        const batch = batches.data.find(selected);
        if (batch) reduce({ type: 'batch', batch });
        close();
      },
    },
    serialDialog: {
      open: pick === 'serial',
      read: allReads(serials),
      selectedId: selection.selectedId,
      rows: serialRows,
      select,
      close,
      save() {
        const serial = serials.data.find(selected);
        if (serial) reduce({ type: 'serial', serial });
        close();
      },
    },
  };
}
