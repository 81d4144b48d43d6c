import { mapLowest } from '@/data/stock/stockQueries';
import { dec, int } from '@/data/store/rowReaders';
import { UnitConversion } from '@/domain/items/unitConversion';
import { wholePiecesIn } from '@/domain/stock/countedStock';
import type { RowData } from '../../store/companyRows';
import { Refusal } from '../refusals';
import type { Upload } from '../upload';
import { settingOf } from './settings';

const dateOf = (table: string, column: string) => `(SELECT data ->> '${column}' FROM company_rows
  WHERE company_id = move.company_id AND name = '${table}' AND row_id = move.data ->> 'source_id')`;

/**
 * Sums the stock movements by item, godown and day. If a movement has a document, the day is that of the document, as
 * on the devices.
 */
const MOVES_SQL = `SELECT data ->> 'item_id' AS item_id, data ->> 'branch_id' AS branch_id, ROUND(SUM(data ->> 'qty_delta'), ${UnitConversion.basePlaces}) AS qty_delta,
    COUNT(*) AS moves, COALESCE(${dateOf('invoices', 'doc_date')}, ${dateOf('stock_transfers', 'transfer_date')},
      date(data ->> 'moved_at', '+330 minutes')) AS day
  FROM company_rows AS move
  WHERE company_id = ? AND name = 'stock_movements' AND data ->> 'item_id' IN (SELECT value FROM json_each(?))
    AND data ->> 'branch_id' IN (SELECT value FROM json_each(?))
  GROUP BY 1, 2, day`;

/**
 * Number of pieces in the item's base unit, e.g. 12 for a box. Null if there is no smaller unit, or if one of the units
 * allows decimals.
 */
function piecesIn(upload: Upload, itemId: string) {
  const item = upload.row('items', itemId) ?? {};
  const units = [item.unit_id, item.secondary_unit_id].map((id) => upload.row('units', id) ?? {});
  return wholePiecesIn(
    dec(item, 'conversion_factor'),
    units.map((unit) => int(unit, 'decimals') ?? 0),
  );
}

const placeOf = ({ branch_id, item_id }: RowData) => JSON.stringify([branch_id, item_id]);

/**
 * Refuses a transfer of more goods than the godown has, if the company does not allow negative stock for transfers.
 * Another device may have sold or moved the goods in the meantime.
 */
export function checkGodowns(upload: Upload): void {
  const { store, sender } = upload;
  const outgoing = upload.saved('stock_movements').filter(({ after }) => {
    return upload.record(after.source_id)?.table === 'stock_transfers' && dec(after, 'qty_delta')?.lt(0);
  });
  const isOn = (key: string) => settingOf(upload, key) === true;
  if (outgoing.length === 0 || !isOn('godown.enabled') || !isOn('godown.block_negative_transfer')) return;
  // For each item and godown, the first day on which this upload transfers the item out of the godown. The stock must
  // suffice from this day on.
  const firstDays = new Map<string, string>();
  for (const { after } of outgoing) {
    const [place, day] = [placeOf(after), `${upload.record(after.source_id)?.after.transfer_date}`];
    if (day < (firstDays.get(place) ?? '~')) firstDays.set(place, day);
  }
  const among = (['item_id', 'branch_id'] as const).map((column) =>
    JSON.stringify([...new Set(outgoing.map(({ after }) => after[column]))]),
  );
  const rows = store.all<RowData>(MOVES_SQL, sender.companyId, ...among);
  for (const [place, moves] of Map.groupBy(rows, placeOf)) {
    const day = firstDays.get(place);
    const itemId = `${moves[0]?.item_id}`;
    if (day === undefined || !mapLowest(moves, day, piecesIn(upload, itemId)).lt(0)) continue;
    const name = upload.row('items', itemId)?.name ?? 'an item';
    throw new Refusal('stock_short', `The godown no longer holds that much of ${name}.`);
  }
}
