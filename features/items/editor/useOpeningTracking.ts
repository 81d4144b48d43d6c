import { useState } from 'react';
import type { Unit } from '@/data/items/masterRepository';
import { StockEntryKind } from '@/domain/ledger/stockEntry';
import type { TrackDialogRequest } from '../../stock/tracking/trackDialog';
import { type Tracking, trackingChoices } from '../../stock/tracking/trackingSettings';
import { useBatchDialog } from '../../stock/tracking/useBatchDialog';
import { useBatchSerialSettings } from '../../stock/tracking/useBatchSerialSettings';
import { useSerialDialog } from '../../stock/tracking/useSerialDialog';
import { serialFactorOf, withTracking } from './changeItemForm';
import { type ItemForm, openingBatchOf } from './itemForm';

interface Options {
  readonly itemId: string | null;
  readonly form: ItemForm;
  readonly update: (next: (form: ItemForm) => ItemForm) => void;
  readonly units: readonly Unit[];
  /** The form shows its stock fields. */
  readonly stockFields: boolean;
}

/** Whether an item is followed by batch or serial number, and those of its opening stock. */
export function useOpeningTracking({ itemId, form, update, units, stockFields }: Options) {
  const cfg = useBatchSerialSettings();
  const [request, setRequest] = useState<TrackDialogRequest | null>(null);
  const { tracking } = form;
  const onCancel = () => setRequest(null);
  function take(opening: Partial<ItemForm>) {
    update((last) => ({ ...last, ...opening }));
    setRequest(null);
  }
  const batchDialog = useBatchDialog(tracking === 'batch' ? request : null, {
    onSave: (picks, total) =>
      take({ openingBatches: picks.map(openingBatchOf), openingQty: total === '0' ? '' : total }),
    onCancel,
  });
  const serialDialog = useSerialDialog(tracking === 'serial' ? request : null, {
    onSave: (openingSerials, qty) => take({ openingSerials, openingQty: openingSerials.length > 0 ? qty : '' }),
    onCancel,
  });

  const choices = stockFields ? trackingChoices(cfg) : [];
  const set = (value: Tracking) => update((last) => withTracking(last, value));
  return {
    show: choices.length > 0 || tracking !== 'none',
    choices,
    value: tracking,
    set,
    clear: () => set('none'),
    openingReadOnly: tracking !== 'none',
    openOpening() {
      const unit = units.find(({ id }) => id === form.unitId)?.code;
      const entry = { itemId: itemId ?? 'new', itemName: form.name.trim(), unit, kind: StockEntryKind.opening };
      if (tracking === 'batch') setRequest({ ...entry, picked: form.openingBatches });
      if (tracking === 'serial') {
        setRequest({ ...entry, qty: '0', itemFactor: serialFactorOf(form), selected: form.openingSerials });
      }
    },
    batchDialog,
    serialDialog,
    labels: cfg.labels,
  };
}
