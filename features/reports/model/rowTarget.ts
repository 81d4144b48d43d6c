import type { ReportRow } from '@/core/api/reports';
import { docPaths } from '@/core/navigation/docPaths';
import { paths } from '@/core/navigation/paths';
import { docFamily } from '../../shared/documents/docFamily';
import { CANCELLED_ENDING } from './reportLabels';
import { valueRecord, valueText } from './rowValues';

function refOf(row: ReportRow) {
  const { kind, id } = valueRecord(row.ref);
  return { kind, id: valueText(id) };
}

function documentTarget(docType: string, id: string): string {
  if (docType === 'expense') return paths.expenseEdit(id);
  if (docType === 'sale_order' || docType === 'purchase_order') return docPaths(docType).view(id);
  return docFamily(docType).paths.view(id);
}

/** Returns the path of the page that shows a row's record, or null if there is no such page. */
export function rowTarget(row: ReportRow): string | null {
  const { kind, id } = refOf(row);
  if (!id) return null;
  // The type of a cancelled document ends with "_cancelled". Without removing that, a cancelled purchase would be
  // opened as a sale.
  const docType = valueText(row.doc_type).replace(CANCELLED_ENDING, '');
  switch (kind) {
    case 'party':
      return paths.partyEdit(id);
    case 'item':
      return paths.itemEdit(id);
    case 'payment':
      return docType === 'payment_out' ? paths.paymentOutView(id) : paths.paymentView(id);
    case 'stock_transfer':
      return paths.stockTransferView(id);
    case 'transfer':
    case 'gst_section':
    case 'hsn':
      return null;
    default:
      return documentTarget(docType, id);
  }
}

export interface CodePopup {
  readonly code: string;
  readonly docType: string | null;
}

/**
 * Returns the HSN or SAC code of a row, or null if the row has none. A tap on the row lists the code's items in a
 * pop-up.
 */
export function codePopup(row: ReportRow): CodePopup | null {
  const { kind, id } = refOf(row);
  return kind === 'hsn' && id ? { code: id, docType: typeof row.doc_type === 'string' ? row.doc_type : null } : null;
}

/**
 * Returns the GSTR-1 section of a summary row, or null for any other row. A tap on a summary row lists the section's
 * bills.
 */
export function sectionDrill(row: ReportRow): { readonly section: string; readonly view: string } | null {
  const { kind, id } = refOf(row);
  return kind === 'gst_section' && id ? { section: id, view: valueText(row.drill_view) || 'sale' } : null;
}

export const canOpenRow = (row: ReportRow): boolean => Boolean(sectionDrill(row) ?? codePopup(row) ?? rowTarget(row));
