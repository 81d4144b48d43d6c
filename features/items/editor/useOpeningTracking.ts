import { useState } from 'react';
import type { ItemListRow } from '@/data/items/item';
import type { Unit } from '@/data/items/masterRepository';
import type { BatchStock, SerialStock } from '@/data/stock/batchSerialRepository';
import { StockEntryKind } from '@/domain/ledger/stockEntry';
import { zero } from '@/domain/money/decimal';
import type { TrackDialogRequest } from '../../stock/tracking/trackDialog';
import { type Tracking, trackingChoices } from '../../stock/tracking/trackingSettings';
import { useBatchDialog } from '../../stock/tracking/useBatchDialog';
import { useBatchSerialSettings } from '../../stock/tracking/useBatchSerialSettings';
import { useSerialDialog } from '../../stock/tracking/useSerialDialog';
import { withTracking } from './changeItemForm';
import { type ItemForm, openingBatchOf, serialFactorOf } from './itemForm';
import { piecesInStock, withOpeningNames } from './openingNames';
import { movedSince } from './openingStock';
import type { useItemForm } from './useItemForm';

interface Options {
  readonly itemId: string | null;
  /** The stored item. Null for a new one. */
  readonly item: ItemListRow | null;
  readonly state: Pick<ReturnType<typeof useItemForm>, 'form' | 'update' | 'changeControl' | 'settle'>;
  readonly units: readonly Unit[];
  /** Whether the form shows its stock fields. */
  readonly stockFields: boolean;
}

/** How the item is tracked, and the dialogs for the batches or serial numbers of its opening stock. */
export function useOpeningTracking({ itemId, item, state, units, stockFields }: Options) {
  const { form, update, changeControl, settle } = state;
  const cfg = useBatchSerialSettings();
  const [request, setRequest] = useState<TrackDialogRequest | null>(null);
  const otherMoves = item ? movedSince(item) : zero;
  const { tracking } = form;
  const onCancel = () => setRequest(null);
  function applyNames(names: Partial<ItemForm>, known: readonly (BatchStock | SerialStock)[]) {
    update((last) => withOpeningNames(last, names, otherMoves, known));
    settle('tracking');
    setRequest(null);
  }
  const batchDialog = useBatchDialog(tracking === 'batch' ? request : null, {
    onSave: (picks, _, known) => applyNames({ openingBatches: picks.map(openingBatchOf) }, known),
    onCancel,
  });
  const serialDialog = useSerialDialog(tracking === 'serial' ? request : null, {
    onSave: (openingSerials, _, known) => applyNames({ openingSerials }, known),
    onCancel,
  });

  const choices = stockFields ? trackingChoices(cfg) : [];
  const set = (value: Tracking) => changeControl('tracking', (last) => withTracking(last, value));
  return {
    show: choices.length > 0 || tracking !== 'none',
    choices,
    value: tracking,
    set,
    clear: () => set('none'),
    openingReadOnly: tracking !== 'none',
    openOpening() {
      const unit = units.find(({ id }) => id === form.unitId)?.code;
      const entry = {
        itemId: itemId ?? 'new',
        itemName: form.name.trim(),
        unit,
        kind: StockEntryKind.opening,
        changedId: itemId ?? undefined,
      };
      if (tracking === 'batch') setRequest({ ...entry, picked: form.openingBatches });
      if (tracking === 'serial') {
        const { openingSerials: selected } = form;
        const itemFactor = serialFactorOf(form);
        const pieces = piecesInStock(form, otherMoves);
        const qty = pieces.gt(selected.length) ? pieces.toFixed() : '0';
        setRequest({ ...entry, qty, factor: itemFactor ?? '1', itemFactor, selected });
      }
    },
    batchDialog,
    serialDialog,
    labels: cfg.labels,
  };
}
