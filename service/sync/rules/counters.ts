import { isNumberUsed, lastNumberOf, seriesOwner } from '../../numbering/usedNumbers';
import type { RowData } from '../../store/companyRows';
import { Refusal } from '../refusals';
import type { Upload } from '../upload';

const counterOf = (series: RowData | null) => Number(series?.next_number ?? 1);

/** A series goes on only after the bills that it numbered. Sent ahead of them, it would soon have no number left to give. */
export function checkCounters(upload: Upload): void {
  const { store, sender } = upload;
  for (const { before, after } of upload.saved('number_series')) {
    const next = counterOf(after);
    const goesOn = next > counterOf(before);
    if (goesOn ? isNumberUsed(store, sender.companyId, seriesOwner(after), lastNumberOf(after)) : next > 0) continue;
    throw new Refusal('series_mismatch', 'No bill bears the number before the next one of the series.');
  }
}
