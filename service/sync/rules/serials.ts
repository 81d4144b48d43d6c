import { Refusal, tellRefusal } from '../refusals';
import type { Upload } from '../upload';

type Moves = ReturnType<Upload['rowsWith']>;
const netOf = (moves: Moves) => moves.reduce((sum, { data }) => sum + Number(data.qty_delta), 0);

/** What an upload moves in (1) or out (-1) of each serial number, with all that ever moved it. */
function movedSerials(upload: Upload, sign: 1 | -1) {
  const moved = upload
    .saved('serial_movements')
    .filter(({ op, after }) => op === 'PUT' && Math.sign(Number(after.qty_delta)) === sign);
  return [...Map.groupBy(moved, ({ after }) => after.serial_id)].map(([id, [change]]) => {
    const moves = upload.rowsWith('serial_movements', 'serial_id', id);
    return { id: `${id}`, change, moves, inStock: netOf(moves) };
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

/** The last device that took a piece out, unheard of by the sender. What a correction took back is not out. */
function soldElsewhere(upload: Upload, moves: Moves): string | null {
  const isOut = ({ data: { source_id: id } }: Moves[number]) =>
    netOf(moves.filter(({ data }) => data.source_id === id)) < 0;
  const last = moves
    .filter((move) => Number(move.data.qty_delta) < 0 && upload.isUnknown(move) && isOut(move))
    .toSorted((one, other) => `${other.data.hlc}`.localeCompare(`${one.data.hlc}`))[0];
  return last ? `${last.data.device_id}` : null;
}

/**
 * Two devices may sell the same piece in one moment. Both customers have gone with their goods, so both bills stay, and both
 * devices are told: it may be the first whose number is wrong.
 */
export function tellSoldTwice(upload: Upload): void {
  const { store, sender } = upload;
  for (const { id, change, moves, inStock } of movedSerials(upload, -1)) {
    const other = inStock < 0 && soldElsewhere(upload, moves);
    if (!other || !change) continue;
    const { item_id: itemId, serial_no: number } = upload.row('item_serials', id) ?? {};
    const name = `${upload.row('items', itemId)?.name ?? ''} ${number}`.trim();
    // Named after its piece: told of the bill, the device would take that back.
    const piece = { ...change, table: 'item_serials', id, data: { name } } as const;
    const refusal = new Refusal('serial_sold', `Another device has sold serial number ${number} too.`);
    tellRefusal(store, refusal, { sender, changes: [piece] });
    // By the number of the sender's operation the other device would find one of its own.
    tellRefusal(store, refusal, { sender: { ...sender, deviceId: other }, changes: [{ ...piece, opId: '' }] });
  }
}
