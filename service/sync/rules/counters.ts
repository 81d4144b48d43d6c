import { lastNumberOf, seriesOwner, UsedNumbers } from '../../numbering/usedNumbers';
import type { RowData } from '../../store/companyRows';
import { Refusal } from '../refusals';
import type { Upload } from '../upload';

const counterOf = (series: RowData | null) => Number(series?.next_number ?? 1);

/**
 * One upload may raise the counter of item codes by the number of items plus this tolerance. Some codes have no item,
 * and some items are not uploaded yet.
 */
const unusedCodes = 10_000;

/**
 * Refuses a counter of item codes that jumps ahead by far more than the number of items. It could not be lowered again,
 * and would run out of codes.
 */
function checkCodes(upload: Upload): void {
  const { store, sender } = upload;
  const sql = `SELECT COUNT(*) AS items FROM company_rows WHERE company_id = ? AND name = 'items'`;
  for (const { before, after } of upload.saved('item_code_series')) {
    const ahead = counterOf(after) - counterOf(before) - unusedCodes;
    if (ahead <= 0 || ahead <= (store.get<{ items: number }>(sql, sender.companyId)?.items ?? 0)) continue;
    throw new Refusal('series_mismatch', 'No items bear the codes before the next one.');
  }
}

/**
 * A number series may only continue after the number of a stored bill or payment. If it jumped ahead, it would soon run
 * out of numbers.
 */
export function checkCounters(upload: Upload): void {
  checkCodes(upload);
  const used = new UsedNumbers(upload.store, upload.sender.companyId);
  for (const { before, after } of upload.saved('number_series')) {
    const next = counterOf(after);
    const isRaised = next > counterOf(before);
    if (isRaised ? used.has(seriesOwner(after), lastNumberOf(after)) : next > 0) continue;
    throw new Refusal('series_mismatch', 'No bill bears the number before the next one of the series.');
  }
}
