import type { BatchStock, SerialStock } from '@/data/stock/batchSerialRepository';
import { BatchSerial } from '@/domain/stock/batchSerial';
import { plainText } from '../../shared/values/plainText';
import { showMrp } from '../../stock/tracking/batchCells';

export interface BarcodeBatchSelect {
  readonly search: string;
  readonly showOutOfStock: boolean;
  readonly selectedId: string | null;
}

export const initBarcodeBatchSelect = (selectedId: string | null = null): BarcodeBatchSelect => ({
  search: '',
  showOutOfStock: false,
  selectedId,
});

/**
 * The batches to choose from. The selected batch is always listed, even if it does not match the search. Otherwise
 * "Save" would use a batch that the user does not see.
 */
export function barcodeBatchRows(select: BarcodeBatchSelect, batches: readonly BatchStock[]): BatchStock[] {
  const offered = new Set(BatchSerial.visible('in_stock', batches, select.showOutOfStock));
  const search = plainText(select.search);
  const matches = ({ batchNo, modelNo, size, mrp }: BatchStock) =>
    [batchNo, modelNo, size, mrp].some((text) => text?.toLowerCase().includes(search));
  return batches
    .map((batch) => ({ ...batch, mrp: batch.mrp === null ? null : showMrp(batch.mrp) }))
    .filter((batch) => batch.id === select.selectedId || (offered.has(batch.id) && matches(batch)));
}

export function barcodeSerialRows(serials: readonly SerialStock[]): SerialStock[] {
  const counted = serials.map((serial) => ({ ...serial, stock: `${serial.stock}` }));
  const offered = new Set(BatchSerial.visible('in_stock', counted, false));
  return serials.filter(({ id }) => offered.has(id));
}
