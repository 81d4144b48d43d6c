import { Refusal, tellRefusal } from '../refusals';
import type { Upload } from '../upload';

/**
 * Sends a notice to the device if another item has the same code, e.g. because two offline devices gave it to two
 * items. Both items keep the code, since it may already be printed on labels. A scan then asks which item is meant.
 */
export function tellSameCodes(upload: Upload): void {
  for (const item of upload.saved('items')) {
    const code = `${item.after.sku ?? ''}`.trim();
    if (!code || item.before?.sku === item.after.sku || item.after.deleted_at) continue;
    if (!upload.rowsWith('items', 'sku', item.after.sku).some(({ id }) => id !== item.id)) continue;
    const refusal = new Refusal('code_taken', `Another item has the code ${code} too.`);
    tellRefusal(upload.store, refusal, { sender: upload.sender, changes: [item] });
  }
}
