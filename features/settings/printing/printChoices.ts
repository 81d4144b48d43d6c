import { MAX_PAPER_COLUMNS, MIN_PAPER_COLUMNS } from '@/domain/settings/receiptWidth';
import { availableColumnKeys, type ColumnKey, thermalColumnKeys } from '@/printing/model/columns';
import { printItemDetailKeys, thermalItemDetailKeys } from '../../printing/settings/printOptions';
import { toInt } from '../../shared/values/paiseText';

const keysOf = (group: string) => (names: string) => names.split(' ').map((name) => `${group}.${name}`);
const print = keysOf('print');
const thermal = keysOf('thermal');

/** The settings for printed pages, by section of the settings screen. */
export const pageBlocks = {
  layout: print('paper orientation company_name_size text_size repeat_header copies top_space_mm bill_of_supply_auto'),
  header: print('show_logo show_address show_email show_phone website show_gstin'),
  table: print('min_rows expand_table'),
  totals: print(
    'total_qty amount_decimals received balance party_balance tax_details you_saved amount_grouping amount_words',
  ),
  itemDetails: printItemDetailKeys,
  footer: print('description terms received_by delivered_by signature signature_text payment_mode acknowledgement'),
};

/** The settings for receipts, by section of the settings screen. */
export const receiptBlocks = {
  layout: thermal('theme printing_type text_size text_styling extra_lines copies'),
  header: thermal('show_logo show_address show_email show_phone show_gstin'),
  totals: thermal('total_qty received balance party_balance tax_details you_saved amount_words'),
  itemDetails: thermalItemDetailKeys,
  footer: thermal('description terms payment_mode upi_qr'),
};

/** The columns that the user can arrange. */
export const arrangedColumns: Readonly<Record<'page' | 'receipt', readonly ColumnKey[]>> = {
  page: availableColumnKeys,
  receipt: thermalColumnKeys,
};

/** Swaps an entry with its neighbour. Does nothing if there is none, e.g. above the first entry. */
export function withMoved<Entry>(list: readonly Entry[], at: number, by: 1 | -1): readonly Entry[] {
  const [moved, other] = [list[at], list[at + by]];
  if (moved === undefined || other === undefined) return list;
  return list.map((entry, place) => (place === at ? other : place === at + by ? moved : entry));
}

/** Leaves out blank titles, so that the default ones are printed. */
export const filledTitles = (titles: Readonly<Record<string, string>>): Record<string, string> =>
  Object.fromEntries(Object.entries(titles).filter(([, title]) => title.trim() !== ''));

/** Reads the typed number of characters per line. Returns null for blank text: the paper's usual length applies then. */
export function typedPaperColumns(text: string): number | null | 'invalid' {
  const columns = toInt(text);
  if (typeof columns !== 'number') return columns;
  return columns >= MIN_PAPER_COLUMNS && columns <= MAX_PAPER_COLUMNS ? columns : 'invalid';
}
