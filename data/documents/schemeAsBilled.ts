import { supplierIssued } from '@/domain/gst/gstSides';
import type { GstRegistration } from '@/domain/gst/gstTerms';
import { registrationAsBilled, wasTaxed } from '@/domain/gst/taxedBefore';
import { sum } from '@/domain/money/decimal';
import { claimedTax } from '../ledger/claimedTax';
import type { DbReader, Row } from '../store/database';
import { minor, num, text } from '../store/rowReaders';
import { sql } from '../store/sql';
import type { Invoice } from './invoice';

const readLine = (line: Row) => ({
  taxCode: text(line, 'tax_code'),
  gstRate: num(line, 'gst_rate'),
  taxable: num(line, 'taxable'),
  cgst: num(line, 'cgst'),
  sgst: num(line, 'sgst'),
  igst: num(line, 'igst'),
  cess: num(line, 'cess'),
  claimable: !text(line, 'itc').startsWith('ineligible'),
});

type StoredLine = ReturnType<typeof readLine>;

const isClaimable = ({ claimable, cgst, sgst, igst, cess }: StoredLine) =>
  claimable && !sum([cgst, sgst, igst, cess]).isZero();

/** Whether input tax credit was claimed for a supplier's document. Null if it has no tax that could be claimed. */
async function wasClaimed(db: DbReader, id: string, lines: readonly StoredLine[]): Promise<boolean | null> {
  if (!lines.some(isClaimable)) return null;
  const query = sql`SELECT ${claimedTax(sql`${id}`)} AS claimed_minor`;
  return minor(await db.get(query.sql, query.params), 'claimed_minor') !== 0n;
}

/**
 * The GST scheme of a document's firm when the document was made. Old documents do not store it, so it is inferred,
 * e.g. from their taxes.
 */
export async function schemeAsBilled(
  db: DbReader,
  document: Pick<Invoice, 'id' | 'docType' | 'sellerGstin' | 'supplyType' | 'supplierGstType' | 'agreed'>,
  today: GstRegistration,
): Promise<GstRegistration> {
  const { id, docType, agreed } = document;
  if (agreed) return agreed.scheme;
  const rows = await db.getAll(
    `SELECT tax_code, gst_rate, taxable, cgst, sgst, igst, cess, itc FROM invoice_lines
     WHERE invoice_id = ? AND deleted_at IS NULL`,
    [id],
  );
  const lines = rows.map(readLine);
  const claimed = supplierIssued(docType) ? await wasClaimed(db, id, lines) : null;
  if (claimed !== null) return claimed ? 'regular' : 'unregistered';
  return registrationAsBilled(today, { ...document, taxed: wasTaxed({ ...document, lines }) });
}
