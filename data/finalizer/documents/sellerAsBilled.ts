import { supplierIssued } from '@/domain/gst/gstSides';
import { registrationAsBilled, wasTaxed } from '@/domain/gst/taxedBefore';
import { sum } from '@/domain/money/decimal';
import { claimedTax } from '../../ledger/claimedTax';
import type { DbTransaction, Row } from '../../store/database';
import { minor, num, text } from '../../store/rowReaders';
import { sql } from '../../store/sql';
import type { Seller } from '../context';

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

/** Whether the books claim back what they could of a supplier's tax. Null when there was nothing to claim. */
async function wasClaimed(tx: DbTransaction, stored: Row, lines: readonly StoredLine[]): Promise<boolean | null> {
  if (!supplierIssued(text(stored, 'doc_type')) || !lines.some(isClaimable)) return null;
  const query = sql`SELECT ${claimedTax(sql`${text(stored, 'id')}`)} AS claimed_minor`;
  return minor(await tx.get(query.sql, query.params), 'claimed_minor') !== 0n;
}

/** The firm under the scheme that a stored document was taxed under: for its amendment, and for its return. */
export async function sellerAsBilled(tx: DbTransaction, seller: Seller, stored: Row): Promise<Seller> {
  const rows = await tx.getAll(
    `SELECT tax_code, gst_rate, taxable, cgst, sgst, igst, cess, itc FROM invoice_lines
     WHERE invoice_id = ? AND deleted_at IS NULL`,
    [text(stored, 'id')],
  );
  const lines = rows.map(readLine);
  const claimed = await wasClaimed(tx, stored, lines);
  if (claimed !== null) return { ...seller, registration: claimed ? 'regular' : 'unregistered' };
  const taxed = wasTaxed({
    supplyType: text(stored, 'supply_type'),
    supplierGstType: text(stored, 'supplier_gst_type'),
    lines,
  });
  const docType = text(stored, 'doc_type');
  return { ...seller, registration: registrationAsBilled(seller.registration, { docType, taxed }) };
}
