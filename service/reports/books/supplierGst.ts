import type { Row } from '@/data/store/database';
import { pastOf } from '@/data/store/pastOf';
import { text } from '@/data/store/rowReaders';
import { raw } from '@/data/store/sql';
import { valuesOn } from '@/domain/shared/formerValues';

/**
 * Columns for `supplierGst`, which also needs the bill's `doc_date`. The statement must name the bill `i` and its party
 * `party`.
 */
export const supplierGstSql = raw(`i.supplier_gst_type, i.supplier_gstin, party.gstin AS party_gstin,
  party.gst_type AS party_gst_type, party.past AS party_past`);

/**
 * The GSTIN and GST type under which a supplier issued a bill. If the bill does not store a value, returns the value
 * that the party had on the date of the bill. If the party had none then, returns the party's current value.
 */
export function supplierGst(bill: Row) {
  const today = { gstin: bill.party_gstin, gst_type: bill.party_gst_type };
  const onBillDate = valuesOn(pastOf({ past: bill.party_past ?? null }), today, text(bill, 'doc_date'));
  return {
    gstin: `${bill.supplier_gstin || onBillDate.gstin || today.gstin || ''}`.trim(),
    gstType: text(bill, 'supplier_gst_type') || `${onBillDate.gst_type || today.gst_type || ''}`,
  };
}
