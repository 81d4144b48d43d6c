import { Refusal, tellRefusal } from '../refusals';
import type { Upload } from '../upload';

/**
 * Two phones that were offline may have given one code to two products. Both stay, since either may be on a label by now; who
 * comes second is told, and a scan asks which is meant.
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
