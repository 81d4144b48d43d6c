import { registrationAsBilled, wasTaxed } from '@/domain/gst/taxedBefore';
import { zero } from '@/domain/money/decimal';
import type { DbTransaction, Row } from '../../store/database';
import { dec, text } from '../../store/rowReaders';
import type { Seller } from '../context';

const num = (row: Row, column: string) => dec(row, column) ?? zero;

async function storedTaxed(tx: DbTransaction, stored: Row): Promise<boolean | null> {
  const lines = await tx.getAll(
    `SELECT tax_code, gst_rate, taxable, cgst, sgst, igst, cess FROM invoice_lines
     WHERE invoice_id = ? AND deleted_at IS NULL`,
    [text(stored, 'id')],
  );
  return wasTaxed({
    supplyType: text(stored, 'supply_type'),
    supplierGstType: text(stored, 'supplier_gst_type'),
    lines: lines.map((line) => ({
      taxCode: text(line, 'tax_code'),
      gstRate: num(line, 'gst_rate'),
      taxable: num(line, 'taxable'),
      cgst: num(line, 'cgst'),
      sgst: num(line, 'sgst'),
      igst: num(line, 'igst'),
      cess: num(line, 'cess'),
    })),
  });
}

/** The firm under the scheme that a stored document was taxed under: for its amendment, and for its return. */
export async function sellerAsBilled(tx: DbTransaction, seller: Seller, stored: Row): Promise<Seller> {
  return { ...seller, registration: registrationAsBilled(seller.registration, await storedTaxed(tx, stored)) };
}
