/*
 * Posts pseudo-random GST documents and checks that the tax calculation and the ledger agree. Each
 * seed yields one document, `Gst.compute` turns it into amounts, `totalsOf` maps these to posting
 * totals, and `Ledger.post` builds an entry for each document type tried. `post` throws if debits
 * and credits differ, so the assertion only has to look at the party's balance. All draws of a
 * seed come from one generator, so adding or moving a draw changes the documents that follow.
 */
import { expect, test } from 'vitest';
import { Gst } from '../gst/gst';
import type { GstDocInput, GstDocResult, GstLineInput } from '../gst/gstDocument';
import { Decimal } from '../money/decimal';
import { seeded } from '../testing/seeded';
import { Ledger } from './ledger';
import type { PostingTotals } from './posting';

type Pick = (below: number) => number;

const hundredths = (next: Pick, below: number) => new Decimal(next(below)).div(100);

/**
 * Results of `next` serve as array indexes and as conditions, so they must be whole numbers from 0
 * to `below` - 1. For example, `next(4) ? null : ...` gives a cess rate only when the draw is 0.
 */
function randomLine(next: Pick): GstLineInput {
  return {
    qty: new Decimal(next(5000)).div(1000),
    unitPrice: hundredths(next, 100000),
    gstRate: new Decimal([0, 5, 12, 18, 28][next(5)] ?? 0),
    cessRate: next(4) ? null : new Decimal(next(12)),
    inclusive: next(2) === 0,
    kind: next(5) ? 'item' : 'charge',
    taxCode: ([null, null, 'gst', 'igst', 'exempt'] as const)[next(5)],
    components: next(6)
      ? null
      : [
          { kind: 'igst', rate: new Decimal(9) },
          { kind: 'other', rate: new Decimal(1) },
        ],
  };
}

/**
 * The first line overrides its drawn quantity and kind after the spread, so there is always an
 * item line with quantity 9.
 */
const randomDocument = (next: Pick): GstDocInput => ({
  lines: [
    { ...randomLine(next), qty: new Decimal(9), kind: 'item' },
    ...Array.from({ length: next(9) }, () => randomLine(next)),
  ],
  registration: next(6) ? 'regular' : 'composition',
  supplyType: next(5) ? 'regular' : 'export_igst',
  supplierState: '27',
  placeOfSupply: next(2) ? '27' : '29',
  currency: 'INR',
  baseCurrency: 'INR',
  exchangeRate: next(4) ? new Decimal(1) : new Decimal('83.2517'),
  roundOff: next(2) === 0,
  roundOffMode: (['nearest', 'up', 'down'] as const)[next(3)],
  docDiscount: hundredths(next, 100),
  reverseCharge: next(3) === 0,
});

function totalsOf(result: GstDocResult, blocked: boolean[], reverseCharge?: boolean): PostingTotals {
  const { cgst, sgst, igst, cess } = Gst.blockedItc(result, blocked);
  return {
    taxableTotalMinor: result.taxableTotalMinor,
    docDiscountMinor: result.docDiscountMinor,
    chargesTaxableMinor: result.chargesTaxableMinor,
    cgstMinor: result.cgstMinor,
    sgstMinor: result.sgstMinor,
    igstMinor: result.igstMinor,
    cessMinor: result.cessMinor,
    otherMinor: result.otherMinor,
    roundOffMinor: result.roundOffMinor,
    grandTotalMinor: result.grandTotalMinor,
    blockedCgstMinor: cgst,
    blockedSgstMinor: sgst,
    blockedIgstMinor: igst,
    blockedCessMinor: cess,
    reverseCharge,
  };
}

test('every result of the tax calculation can be posted, and the party owes the printed total', () => {
  for (let seed = 1; seed <= 200; seed++) {
    const next = seeded(seed);
    const input = randomDocument(next);
    const result = Gst.compute(input);
    const totals = totalsOf(
      result,
      input.lines.map(() => next(2) === 0),
      input.reverseCharge,
    );
    // Under reverse charge the total leaves out the tax. Only the purchase side has the matching
    // reverse charge credits, so a sale with tax would not balance.
    const types = input.reverseCharge
      ? (['purchase', 'debit_note'] as const)
      : (['sale', 'purchase', 'credit_note'] as const);
    for (const docType of types) {
      const { journal } = Ledger.post({ docType, paymentMode: 'credit', partyId: 'P', branchId: 'G', totals });
      const owed = journal
        .filter(({ partyId }) => partyId === 'P')
        .reduce((sum, { debitMinor, creditMinor }) => sum + debitMinor - creditMinor, 0n);
      // A sale and a debit note debit the party, the other two types credit it. A purchase of 500
      // gives `owed` = -500, and -500 * -1 = 500.
      const sign = docType === 'sale' || docType === 'debit_note' ? 1n : -1n;
      expect(owed * sign, `seed ${seed}, ${docType}`).toBe(result.grandTotalMinor);
    }
  }
});
