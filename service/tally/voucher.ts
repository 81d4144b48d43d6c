/*
 * Turns a stored sale into the voucher that Tally imports. With items, each line of goods becomes
 * an inventory entry that credits the sales ledger itself, and the ledger entries carry the rest.
 * Without items, the ledger entries carry everything. Amounts stay in paise as bigint until they
 * are written, so sums are exact.
 */
import { fixedString, quotient, zero } from '@/domain/money/decimal';
import { paiseToRupees } from '@/domain/money/paise';
import { Rounding } from '@/domain/money/rounding';
import { tallyKey } from './requests';
import type { TallyEntry, TallyGoods, TallyLedger, TallySale } from './storedSale';
import type { TallySettings } from './tallySettings';
import { element, type Xml } from './xml';

const amount = (minor: bigint) => element('AMOUNT', fixedString(paiseToRupees(minor), Rounding.minor));

const ledgerEntry = (list: string, { ledger, creditMinor }: TallyEntry) =>
  element(list, [
    element('LEDGERNAME', ledger.name),
    element('ISDEEMEDPOSITIVE', creditMinor < 0n ? 'Yes' : 'No'),
    amount(creditMinor),
  ]);

function inventoryEntry({ name, unit, qty, freeQty, taxableMinor }: TallyGoods, sales: TallyLedger): Xml {
  // The rate is derived from the taxable value: 60.00 for 0.5 BOX gives 120.00/BOX. A quantity of
  // 0 gives the rate 0, since it cannot be a divisor.
  const rate = fixedString(qty.isZero() ? zero : quotient(paiseToRupees(taxableMinor), qty), Rounding.minor);
  return element('ALLINVENTORYENTRIES.LIST', [
    element('STOCKITEMNAME', name),
    element('ISDEEMEDPOSITIVE', 'No'),
    element('RATE', unit === '' ? rate : `${rate}/${unit}`),
    amount(taxableMinor),
    element('BILLEDQTY', `${qty.toFixed()} ${unit}`),
    element('ACTUALQTY', `${qty.plus(freeQty).toFixed()} ${unit}`),
    ledgerEntry('ACCOUNTINGALLOCATIONS.LIST', { ledger: sales, creditMinor: taxableMinor }),
  ]);
}

/** Adds up the entries of each ledger, and leaves out ledgers whose sum is 0. */
function netted(entries: readonly TallyEntry[]): TallyEntry[] {
  const byLedger = new Map<string, TallyEntry>();
  for (const { ledger, creditMinor } of entries) {
    // Names that differ only in case share one sum. The first entry determines the spelling and
    // the position, as a Map keeps the order of insertion.
    const before = byLedger.get(tallyKey(ledger.name)) ?? { ledger, creditMinor: 0n };
    byLedger.set(tallyKey(ledger.name), { ...before, creditMinor: before.creditMinor + creditMinor });
  }
  return [...byLedger.values()].filter(({ creditMinor }) => creditMinor !== 0n);
}

export function voucherOf(sale: TallySale, { voucherType, withItems }: TallySettings): Xml {
  // Without items nothing is subtracted below. With them, sales of 100.00 and goods of 60.00 leave
  // a ledger entry of 40.00, and goods of 100.00 leave none.
  const goods = withItems ? sale.goods : [];
  // The inventory entries credit the sales ledger themselves, so their value is subtracted from the ledger entries.
  const allocated = goods.map(({ taxableMinor }) => ({ ledger: sale.sales, creditMinor: -taxableMinor }));
  const list = withItems ? 'LEDGERENTRIES.LIST' : 'ALLLEDGERENTRIES.LIST';
  return element(
    'VOUCHER',
    [
      element('DATE', sale.date.replaceAll('-', '')),
      element('VOUCHERTYPENAME', voucherType),
      element('VOUCHERNUMBER', sale.number),
      element('PARTYLEDGERNAME', sale.party.name),
      withItems && [element('ISINVOICE', 'Yes'), element('PERSISTEDVIEW', 'Invoice Voucher View')],
      netted([...sale.entries, ...allocated]).map((entry) => ledgerEntry(list, entry)),
      goods.map((line) => inventoryEntry(line, sale.sales)),
    ],
    // Tally recognises a sale by this id: if it is sent again, Tally changes the voucher instead of creating a second
    // one.
    { REMOTEID: sale.id, VCHTYPE: voucherType, ACTION: 'Create' },
  );
}
