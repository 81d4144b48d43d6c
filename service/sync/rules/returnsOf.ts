import type { Row } from '@/data/store/database';
import { DocTypeSets } from '@/domain/documents/docTypeSets';
import type { CompanyRow } from '../../store/companyRows';
import { isDraft, isEnded, type Upload } from '../upload';

/** The returns of a bill, without drafts and cancelled ones. */
export const returnsOf = (upload: Upload, billId: unknown): CompanyRow[] =>
  upload
    .rowsWith('invoices', 'ref_invoice_id', billId)
    .filter(({ data }) => !isEnded(data) && !isDraft(data) && DocTypeSets.returns.has(`${data.doc_type}`));

/** The lines of a document, each with its id, as the app's own queries return them. */
export const linesOf = (upload: Upload, id: unknown): Row[] =>
  upload.rowsWith('invoice_lines', 'invoice_id', id).map((line) => ({ id: line.id, ...line.data }));
