import { Refusal, tellRefusal } from '../refusals';
import type { Upload } from '../upload';

type Moves = ReturnType<Upload['rowsWith']>;
const netOf = (moves: Moves) => moves.reduce((sum, { data }) => sum + Number(data.qty_delta), 0);

/** The serial numbers that an upload adds to stock (1) or takes out (-1), each with all its movements. */
function movedSerials(upload: Upload, sign: 1 | -1) {
  const moved = upload
    .saved('serial_movements')
    .filter(({ op, after }) => op === 'PUT' && Math.sign(Number(after.qty_delta)) === sign);
  return [...Map.groupBy(moved, ({ after }) => after.serial_id)].map(([id, [change]]) => {
    const moves = upload.rowsWith('serial_movements', 'serial_id', id);
    return { id: `${id}`, change, moves, inStock: netOf(moves) };
  });
}

/** Refuses a serial number that another device has already added to stock, since each number stands for one piece. */
export function checkSerials(upload: Upload): void {
  for (const { id, moves, inStock } of movedSerials(upload, 1)) {
    if (inStock <= 1 || !moves.some((move) => upload.isUnknown(move))) continue;
    const number = upload.row('item_serials', id)?.serial_no ?? '';
    throw new Refusal('changed_elsewhere', `Serial number ${number} was counted in on another device already.`);
  }
}

/** Returns the device that last sold this piece without the uploading device knowing, or null if there is none. */
function soldElsewhere(upload: Upload, moves: Moves): string | null {
  const isOut = ({ data: { source_id: id } }: Moves[number]) =>
    netOf(moves.filter(({ data }) => data.source_id === id)) < 0;
  const last = moves
    .filter((move) => Number(move.data.qty_delta) < 0 && upload.isUnknown(move) && isOut(move))
    .toSorted((one, other) => `${other.data.hlc}`.localeCompare(`${one.data.hlc}`))[0];
  return last ? `${last.data.device_id}` : null;
}

/**
 * Sends a notice to both devices if they sold the same serial number without knowing of each other, because either bill
 * may have the wrong number. Both bills are kept, since both customers have their goods.
 */
export function tellSoldTwice(upload: Upload): void {
  const { store, sender } = upload;
  for (const { id, change, moves, inStock } of movedSerials(upload, -1)) {
    const other = inStock < 0 && soldElsewhere(upload, moves);
    if (!other || !change) continue;
    const { item_id: itemId, serial_no: number } = upload.row('item_serials', id) ?? {};
    const name = `${upload.row('items', itemId)?.name ?? ''} ${number}`.trim();
    // The notice names the serial number. If it named the bill, the device would undo the bill.
    const piece = { ...change, table: 'item_serials', id, data: { name } } as const;
    const refusal = new Refusal('serial_sold', `Another device has sold serial number ${number} too.`);
    tellRefusal(store, refusal, { sender, changes: [piece] });
    // Without the operation id, since the other device would look it up among its own operations.
    tellRefusal(store, refusal, { sender: { ...sender, deviceId: other }, changes: [{ ...piece, opId: '' }] });
  }
}
