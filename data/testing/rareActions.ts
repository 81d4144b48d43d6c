/*
 * Adds stock entries, party openings and documents with awkward taxes to a shopkeeper's random
 * trading. Documents go through `keeper.save`, so the keeper remembers their inputs and its later
 * actions can amend or return them. Stock and opening balances bypass the keeper and are written
 * with the given database and clock. Values are drawn from `dice` when an action runs, not when
 * the set is built.
 */
import { PartyOpening, PartyOpeningSource } from '@/domain/ledger/openingBalance';
import { toDecimal } from '@/domain/money/decimal';
import type { LineInput } from '../finalizer/documents/documentInput';
import { lineItcChoices } from '../finalizer/documents/documentInput';
import { restateOpening } from '../ledger/openingRestate';
import { StockRepository } from '../stock/stockRepository';
import type { Hlc } from '../store/clock';
import type { CompanyDatabase } from '../store/database';
import { line } from './books';
import { shop } from './company';
import type { Dice } from './dice';
import type { Shopkeeper } from './shopkeeper';

/**
 * Lines that are hard to report: their taxes leave fractions of a paisa, or GST returns list them separately, e.g. as
 * exempt.
 */
function oddLines(dice: Dice): LineInput[] {
  const levy = { kind: 'other', rate: toDecimal('1') } as const;
  // Each call builds all candidates before picking one, so it makes the inner `dice` draws even
  // for lines that lose. An example of a fraction: 1.333 × 77.77 is 103.66741 rupees before the
  // discount.
  const odd = () =>
    dice.oneOf<LineInput>([
      line('soap', '3', { unitPrice: '33.33', cessRate: toDecimal('12'), inclusive: true }),
      line('oil', '1.333', { unitPrice: '77.77', discount: toDecimal('3.33') }),
      line('oil', '1', { taxCode: dice.oneOf(['exempt', 'none'] as const) }),
      line('soap', '2', { gstRate: toDecimal('0'), cessRate: toDecimal(dice.oneOf(['0', '5'])) }),
      line('soap', '1', { gstRate: toDecimal('0'), components: [levy] }),
      line('plain', '1', { itemId: shop.repair, unitPrice: '301.01' }),
      line('plain', '1', { itemId: null, description: 'Old crates', unitPrice: '12.35' }),
    ]);
  // Ordinary lines come first. A later return copies just the first line of a bill, so it gets an
  // odd one only if `dice.lines()` gives none.
  return [...dice.lines(), odd(), odd(), odd()];
}

/** Less common actions of a shopkeeper, after which every report must still add up. */
export function rareActions(keeper: Shopkeeper, db: CompanyDatabase, hlc: Hlc, dice: Dice) {
  const { orgId, companyId, deviceId } = shop;
  const stock = new StockRepository(db, hlc, { deviceId });
  const place = () => ({
    orgId,
    companyId,
    branchId: dice.oneOf([shop.godownId, shop.otherGodownId]),
    itemId: dice.oneOf([shop.soap, shop.oil]),
    costPerUnit: toDecimal(dice.oneOf(['55.555', '190'])),
  });
  const odd = () => ({
    lines: oddLines(dice),
    placeOfSupply: dice.oneOf(['27', '29', '24']),
    docDiscount: toDecimal(dice.oneOf(['0', '0.07', '7.77'])),
    dueDate: dice.oneOf(['2025-04-01', '2025-05-20', null]),
  });
  const claimed = () => oddLines(dice).map((each) => ({ ...each, itc: dice.oneOf(lineItcChoices) }));
  return {
    openStock: () =>
      stock.recordOpeningStock({ ...place(), qty: toDecimal(`${dice.below(90)}`), asOf: new Date(dice.date()) }),
    // Subtracting 4 lets the change go both ways: a draw of 7 gives 3, a draw of 1 gives -3, and a
    // draw of 4 gives 0.
    adjustStock: () =>
      stock.adjustStock({
        ...place(),
        delta: toDecimal(`${dice.below(9) - 4}`),
        // 20:00 UTC is 01:30 on the next day in India.
        at: new Date(`${dice.date()}T20:00Z`),
      }),
    openParty() {
      const partyId = dice.oneOf([shop.customer, shop.supplier, shop.trader]);
      const side = dice.oneOf(['receivable', 'payable'] as const);
      // Reads `amountMinor`, which is declared below, so calling it before that line has run would
      // throw a ReferenceError.
      const posting = () => PartyOpening.posting(partyId, side, amountMinor);
      const amountMinor = dice.amount(90_000n);
      const rules = { ...PartyOpening, source: PartyOpeningSource, posting };
      const context = { uuid: () => crypto.randomUUID(), hlc, deviceId, now: new Date().toISOString() };
      return db.writeTransaction((tx) =>
        restateOpening(
          tx,
          { orgId, companyId, sourceId: partyId },
          rules,
          { side, amountMinor, asOf: dice.date() },
          context,
        ),
      );
    },
    sellOddly: () => keeper.save('sale', odd()),
    // The currency is drawn apart from the supply type, so an export may lack one. If the chance
    // fails, spreading `false` adds no fields.
    sellAbroad: () =>
      keeper.save('sale', {
        ...odd(),
        supplyType: dice.oneOf(['export_lut', 'export_igst', 'sez_lut', 'sez_igst', 'deemed']),
        ...(dice.chance(50) && { currency: 'USD', exchangeRate: toDecimal('83.1234') }),
      }),
    // `lines` must follow the spread, since it replaces the lines that `odd()` drew, which have no
    // `itc` choice.
    buyOddly: () => keeper.save('purchase', { ...odd(), lines: claimed(), reverseCharge: dice.chance(50) }),
    spendOddly: () => keeper.save('expense', { ...odd(), lines: claimed() }),
  };
}
