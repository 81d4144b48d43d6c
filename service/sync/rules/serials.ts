import { Refusal } from '../refusals';
import type { Upload } from '../upload';

/** Two devices may count in the same piece, and its serial number would then stand for two. */
export function checkSerials(upload: Upload): void {
  const countedIn = upload
    .saved('serial_movements')
    .filter(({ op, after }) => op === 'PUT' && Number(after.qty_delta) > 0);
  for (const id of new Set(countedIn.map(({ after }) => after.serial_id))) {
    const moves = upload.rowsWith('serial_movements', 'serial_id', id);
    const inStock = moves.reduce((sum, { data }) => sum + Number(data.qty_delta), 0);
    if (inStock <= 1 || !moves.some((move) => upload.isUnknown(move))) continue;
    const number = upload.row('item_serials', id)?.serial_no ?? '';
    throw new Refusal('changed_elsewhere', `Serial number ${number} was counted in on another device already.`);
  }
}
