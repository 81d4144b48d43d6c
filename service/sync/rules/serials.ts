import { Refusal, tellRefusal } from '../refusals';
import type { Upload } from '../upload';

/** What an upload moves in (1) or out (-1) of each serial number, with all that ever moved it. */
function movedSerials(upload: Upload, sign: 1 | -1) {
  const moved = upload
    .saved('serial_movements')
    .filter(({ op, after }) => op === 'PUT' && Math.sign(Number(after.qty_delta)) === sign);
  return [...Map.groupBy(moved, ({ after }) => after.serial_id)].map(([id, [change]]) => {
    const moves = upload.rowsWith('serial_movements', 'serial_id', id);
    return { id: `${id}`, change, moves, inStock: moves.reduce((sum, { data }) => sum + Number(data.qty_delta), 0) };
  });
}

/** Two devices may count in the same piece, and its serial number would then stand for two. */
export function checkSerials(upload: Upload): void {
  for (const { id, moves, inStock } of movedSerials(upload, 1)) {
    if (inStock <= 1 || !moves.some((move) => upload.isUnknown(move))) continue;
    const number = upload.row('item_serials', id)?.serial_no ?? '';
    throw new Refusal('changed_elsewhere', `Serial number ${number} was counted in on another device already.`);
  }
}

/**
 * Two devices may sell the same piece in one moment. Both customers have gone with their goods, so both bills stay; who comes
 * second is told.
 */
export function tellSoldTwice(upload: Upload): void {
  const { store, sender } = upload;
  for (const { id, change, moves, inStock } of movedSerials(upload, -1)) {
    const isElsewhere = moves.some((move) => Number(move.data.qty_delta) < 0 && upload.isUnknown(move));
    if (inStock >= 0 || !change || !isElsewhere) continue;
    const { item_id: itemId, serial_no: number } = upload.row('item_serials', id) ?? {};
    const name = `${upload.row('items', itemId)?.name ?? ''} ${number}`.trim();
    // Named after its piece: told of the bill, the device would take that back.
    const piece = { ...change, table: 'item_serials', id, data: { name } } as const;
    const refusal = new Refusal('serial_sold', `Another device has sold serial number ${number} too.`);
    tellRefusal(store, refusal, { sender, changes: [piece] });
  }
}
