import { type GoodsLeft, goodsLeft } from '@/domain/documents/goodsLeft';
import { sameChargeName } from '@/domain/documents/sameChargeName';
import { Decimal, zero } from '@/domain/money/decimal';
import { larger } from '@/domain/money/larger';
import { fold } from '@/domain/stock/fold';
import { versionOf } from '../finalizer/filledFrom';
import type { DbReader } from '../store/database';
import { readQuery } from '../store/readQuery';
import { goodsBackOf, goodsOf, goodsOn, returnedLinesQuery, returnsQuery } from './billReturns';
import { type Invoice, invoiceQuery, mapInvoice, mapInvoiceOrNull } from './invoice';
import { type InvoiceLine, linesQuery, mapLines } from './invoiceLine';

/** What of a bill has not come back yet: goods, and all that was given or taken on the whole of it. */
export interface BillLeft {
  readonly bill: Invoice;
  /** Of the bill, whether they came back or not. */
  readonly lines: readonly InvoiceLine[];
  /** By line. */
  readonly goods: ReadonlyMap<string, GoodsLeft>;
  readonly serialNos: ReadonlyMap<string, readonly string[]>;
  readonly charges: readonly InvoiceLine[];
  /** In the company's own currency, in which every return is written. */
  readonly docDiscount: Decimal;
  readonly points: { readonly pointsC: bigint; readonly valueMinor: bigint };
  readonly roundOffMinor: bigint;
  readonly totalMinor: bigint;
  /** Names the returns that this was worked out from: a form that knows of fewer proposes too much or too little. */
  readonly returnsKnown: string;
}

const discountOf = ({ docDiscount, exchangeRate }: Invoice) => docDiscount.times(exchangeRate);

/** The charges of a bill that no return has given back. They come with the last of the goods, or after it. */
export function chargesLeft(lines: readonly InvoiceLine[], back: readonly InvoiceLine[]): InvoiceLine[] {
  const names = back.filter(({ kind }) => kind === 'charge').map(({ description }) => description);
  return lines.filter(
    ({ kind, description }) => kind === 'charge' && !names.some((name) => sameChargeName(name, description)),
  );
}

/** `exceptId` names a return that is being changed: what it took may be taken again. Null when the bill is not here. */
export async function billLeft(db: DbReader, billId: string, exceptId: string | null = null): Promise<BillLeft | null> {
  const bill = await readQuery(db, invoiceQuery(billId), mapInvoiceOrNull);
  if (!bill) return null;
  const [billed, notes, returned] = await Promise.all([
    readQuery(db, linesQuery(billId), (rows) => rows),
    readQuery(db, returnsQuery(billId, exceptId), (rows) => rows.map(mapInvoice)),
    readQuery(db, returnedLinesQuery(billId, exceptId), (rows) => rows),
  ]);
  const [lines, back] = [mapLines(billed), mapLines(returned)];
  const { left: goods } = goodsLeft(goodsOf(billed), goodsOf(returned));
  const rest = (of: (invoice: Invoice) => bigint) => notes.reduce((open, note) => open - of(note), of(bill));
  const serialKey = ({ itemId }: InvoiceLine, serialNo: string) => `${itemId} ${fold(serialNo)}`;
  const serialsBack = new Set(back.flatMap((line) => line.serialNos.map((serialNo) => serialKey(line, serialNo))));
  /** More may have been given back than there was. */
  const restOrNone = (of: (invoice: Invoice) => bigint) => larger(rest(of), 0n);
  const pointsC = restOrNone((invoice) => invoice.loyaltyPointsC);
  return {
    bill,
    lines,
    goods,
    serialNos: new Map(
      lines.map((line) => [line.id, line.serialNos.filter((serialNo) => !serialsBack.has(serialKey(line, serialNo)))]),
    ),
    charges: chargesLeft(lines, back),
    docDiscount: Decimal.max(
      notes.reduce((open, note) => open.minus(discountOf(note)), discountOf(bill)),
      zero,
    ),
    points: { pointsC, valueMinor: pointsC > 0n ? restOrNone((invoice) => invoice.loyaltyValueMinor) : 0n },
    // Each part was rounded by itself: the last one makes up for all of them.
    roundOffMinor: rest((invoice) => invoice.roundOffMinor),
    totalMinor: restOrNone((invoice) => invoice.grandTotalMinor),
    returnsKnown: notes.map((note) => `${note.id} ${versionOf(note)}`).join(),
  };
}

/** By the lines of a return, the line of the bill that each is from. */
export async function billLinesOf(db: DbReader, billId: string, noteId: string): Promise<ReadonlyMap<string, string>> {
  const others = await goodsBackOf(db, billId, noteId);
  return goodsLeft(await goodsOn(db, billId), [...others, ...(await goodsOn(db, noteId))]).from;
}
