import type { Row } from '@/data/store/database';
import { pastOf } from '@/data/store/pastOf';
import { text } from '@/data/store/rowReaders';
import { raw } from '@/data/store/sql';
import { valuesOn } from '@/domain/shared/formerValues';

/** What `supplierGst` reads. Reads the bill as `i`, and its party as `party`. */
export const supplierGstSql = raw(`i.supplier_gst_type, i.supplier_gstin, party.gstin AS party_gstin,
  party.gst_type AS party_gst_type, party.past AS party_past`);

/**
 * Under which GSTIN and scheme a bill's supplier sold. Older bills keep no copy of the GSTIN: they had that of their day. One
 * that was typed only later counts for the bills before it too, which would otherwise have none.
 */
export function supplierGst(bill: Row) {
  const now = { gstin: bill.party_gstin, gst_type: bill.party_gst_type };
  const then = valuesOn(pastOf({ past: bill.party_past ?? null }), now, text(bill, 'doc_date'));
  return {
    gstin: `${bill.supplier_gstin || then.gstin || now.gstin || ''}`.trim(),
    gstType: text(bill, 'supplier_gst_type') || `${then.gst_type || now.gst_type || ''}`,
  };
}
