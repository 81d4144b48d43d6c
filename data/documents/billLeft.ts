import { type GoodsLeft, goodsLeft } from '@/domain/documents/goodsLeft';
import { sameChargeName } from '@/domain/documents/sameChargeName';
import { Decimal, zero } from '@/domain/money/decimal';
import { larger } from '@/domain/money/larger';
import { fold } from '@/domain/stock/fold';
import { versionOf } from '../finalizer/filledFrom';
import type { DbReader } from '../store/database';
import { readQuery } from '../store/readQuery';
import { goodsOf, goodsOn, returnedGoodsOf, returnedLinesQuery, returnsQuery } from './billReturns';
import { type Invoice, invoiceQuery, mapInvoice, mapInvoiceOrNull } from './invoice';
import { type InvoiceLine, linesQuery, mapLines } from './invoiceLine';

/** What can still be returned of a bill: goods, charges, discount, loyalty points and round-off. */
export interface BillLeft {
  readonly bill: Invoice;
  /** All lines of the bill, returned or not. */
  readonly lines: readonly InvoiceLine[];
  /** Goods that were not returned yet, by the id of the bill line. */
  readonly goods: ReadonlyMap<string, GoodsLeft>;
  readonly serialNos: ReadonlyMap<string, readonly string[]>;
  readonly charges: readonly InvoiceLine[];
  /** In the company's base currency, since returns are always written in it. */
  readonly docDiscount: Decimal;
  readonly points: { readonly pointsC: bigint; readonly valueMinor: bigint };
  readonly roundOffMinor: bigint;
  readonly totalMinor: bigint;
  /**
   * Ids and versions of the returns that were subtracted. A form that was filled before they changed cannot be saved,
   * since it could return too much or too little.
   */
  readonly returnsKnown: string;
}

const discountOf = ({ docDiscount, exchangeRate }: Invoice) => docDiscount.times(exchangeRate);

/** Charges of a bill, such as freight, that no return has included yet. */
export function chargesLeft(lines: readonly InvoiceLine[], returnLines: readonly InvoiceLine[]): InvoiceLine[] {
  const returnedNames = returnLines.filter(({ kind }) => kind === 'charge').map(({ description }) => description);
  return lines.filter(
    ({ kind, description }) => kind === 'charge' && !returnedNames.some((name) => sameChargeName(name, description)),
  );
}

/**
 * What is left of a bill after its returns. Null if there is no such bill. `exceptId` is a return that is being edited:
 * its goods can be returned again, so they are not subtracted.
 */
export async function billLeft(db: DbReader, billId: string, exceptId: string | null = null): Promise<BillLeft | null> {
  const bill = await readQuery(db, invoiceQuery(billId), mapInvoiceOrNull);
  if (!bill) return null;
  const [billed, notes, returnedRows] = await Promise.all([
    readQuery(db, linesQuery(billId), (rows) => rows),
    readQuery(db, returnsQuery(billId, exceptId), (rows) => rows.map(mapInvoice)),
    readQuery(db, returnedLinesQuery(billId, exceptId), (rows) => rows),
  ]);
  const [lines, returnLines] = [mapLines(billed), mapLines(returnedRows)];
  const { left: goods } = goodsLeft(goodsOf(billed), goodsOf(returnedRows));
  const unreturned = (amountOf: (invoice: Invoice) => bigint) =>
    notes.reduce((remaining, note) => remaining - amountOf(note), amountOf(bill));
  const serialKey = ({ itemId }: InvoiceLine, serialNo: string) => `${itemId} ${fold(serialNo)}`;
  const returnedSerials = new Set(
    returnLines.flatMap((line) => line.serialNos.map((serialNo) => serialKey(line, serialNo))),
  );
  /** Never below 0, even if more was returned than billed. */
  const unreturnedOrZero = (amountOf: (invoice: Invoice) => bigint) => larger(unreturned(amountOf), 0n);
  const pointsC = unreturnedOrZero((invoice) => invoice.loyaltyPointsC);
  return {
    bill,
    lines,
    goods,
    serialNos: new Map(
      lines.map((line) => [
        line.id,
        line.serialNos.filter((serialNo) => !returnedSerials.has(serialKey(line, serialNo))),
      ]),
    ),
    charges: chargesLeft(lines, returnLines),
    docDiscount: Decimal.max(
      notes.reduce((remaining, note) => remaining.minus(discountOf(note)), discountOf(bill)),
      zero,
    ),
    points: { pointsC, valueMinor: pointsC > 0n ? unreturnedOrZero((invoice) => invoice.loyaltyValueMinor) : 0n },
    // Can be below 0, since a round-off may be negative.
    roundOffMinor: unreturned((invoice) => invoice.roundOffMinor),
    totalMinor: unreturnedOrZero((invoice) => invoice.grandTotalMinor),
    returnsKnown: notes.map((note) => `${note.id} ${versionOf(note)}`).join(),
  };
}

/**
 * Maps the ids of return lines to the ids of the bill lines that they return. Covers the return `noteId` and the bill's
 * other returns.
 */
export async function billLinesOf(db: DbReader, billId: string, noteId: string): Promise<ReadonlyMap<string, string>> {
  const otherReturns = await returnedGoodsOf(db, billId, noteId);
  return goodsLeft(await goodsOn(db, billId), [...otherReturns, ...(await goodsOn(db, noteId))]).from;
}
