import { afterEach, expect, test, vi } from 'vitest';
import { english } from '@/core/messages/english';
import { createFormatter } from '@/core/messages/formatter';
import { kelvara } from '@/core/products/kelvara';
import { BankRepository } from '@/data/cashbank/bankRepository';
import { CompanyRepository } from '@/data/company/companyRepository';
import { FirmRepository } from '@/data/company/firmRepository';
import { InvoiceRepository } from '@/data/documents/invoiceRepository';
import { PrintingRepository } from '@/data/printing/printingRepository';
import { minor, text } from '@/data/store/rowReaders';
import { sql } from '@/data/store/sql';
import { documentInput, line } from '@/data/testing/books';
import { addRow, shop } from '@/data/testing/company';
import { Dice } from '@/data/testing/dice';
import { tradeWith } from '@/data/testing/oneParty';
import { read } from '@/data/testing/read';
import { zero } from '@/domain/money/decimal';
import { smaller } from '@/domain/money/smaller';
import type { Way } from '@/domain/payments/partyAccount';
import { seeded } from '@/domain/testing/seeded';
import { openReportShop, type Page, type ReportShop } from '@/service/reports/testing/reportShop';
import { documentPrintModel } from '../printing/model/documentModel';
import { everywhere, inPaise, readOpenBills, readPartyBalances } from '../testing/partyBalances';

afterEach(() => vi.useRealTimers());

const today = '2025-06-15';
const { companyId, firmId } = shop;
const ways = ['in', 'out'] as const;
interface Party {
  readonly id: string;
  readonly ways: readonly Way[];
}
const parties = [
  { id: shop.customer, ways: ['in'] },
  { id: shop.supplier, ways: ['out'] },
  { id: shop.trader, ways },
] as const satisfies Party[];

/**
 * A bill, return or payment that the test has made. `Notebook` calculates the expected figures from these records. The
 * amount is never negative. Links and set-offs reduce the open amount.
 */
interface ExpectedRecord {
  readonly id: string;
  readonly party: string;
  readonly what: 'bill' | 'return' | 'money';
  /**
   * "in" for sales, and for the returns and payments that can settle them. "out" for purchases, and for the returns and
   * payments that can settle them.
   */
  readonly way: Way;
  readonly amount: bigint;
  readonly returned?: boolean;
}

/** The expected figures, kept as a shopkeeper would: without journals and queries. */
class Notebook {
  readonly records = new Map<string, ExpectedRecord>();
  readonly openingBalances = new Map<string, bigint>();
  settlements: { readonly ends: readonly [string, string]; readonly amount: bigint }[] = [];

  open(id: string): bigint {
    const settled = this.settlements
      .filter(({ ends }) => ends.includes(id))
      .reduce((sum, { amount }) => sum + amount, 0n);
    return (this.records.get(id)?.amount ?? 0n) - settled;
  }

  of(party: string, way: Way, ...what: readonly ExpectedRecord['what'][]): ExpectedRecord[] {
    return [...this.records.values()].filter(
      (one) => one.party === party && one.way === way && what.includes(one.what),
    );
  }

  sum = (records: readonly ExpectedRecord[]) => records.reduce((sum, { id }) => sum + this.open(id), 0n);

  /**
   * What the party owes the shop in total ("in"), or what the shop owes the party ("out"). One is the negative of the
   * other.
   */
  owed(party: string, way: Way): bigint {
    const side = (one: Way) => this.sum(this.of(party, one, 'bill')) - this.sum(this.of(party, one, 'return', 'money'));
    const receivable = side('in') - side('out') + (this.openingBalances.get(party) ?? 0n);
    return way === 'in' ? receivable : -receivable;
  }

  /** The credit that can settle the party's open bills. */
  usable(party: string, way: Way): bigint {
    const credit = this.sum(this.of(party, way, 'bill')) - this.owed(party, way);
    const own = this.sum(this.of(party, way, 'return', 'money'));
    return credit > 0n ? smaller(credit, own) : 0n;
  }

  forget(id: string) {
    this.records.delete(id);
    this.unlink(id);
  }

  unlink(id: string) {
    this.settlements = this.settlements.filter(({ ends }) => !ends.includes(id));
  }
}

const paise = (rupees: number) => BigInt(rupees) * 100n;

class Walk {
  private readonly books: ReportShop;
  private readonly dice: Dice;
  private readonly notes = new Notebook();
  private made = 0;

  constructor(books: ReportShop, dice: Dice) {
    this.books = books;
    this.dice = dice;
  }

  private readonly id = (name: string) => `${name} ${`${++this.made}`.padStart(3, '0')}`;
  private readonly rupees = () => 1 + this.dice.below(3000);
  private note = (record: ExpectedRecord) => void this.notes.records.set(record.id, record);
  private openBills = (party: string, way: Way) =>
    this.notes.of(party, way, 'bill').filter(({ id }) => this.notes.open(id) > 0n);

  private readonly steps = {
    bill: async (party: string, way: Way) => {
      const [id, total] = [this.id('bill'), this.rupees()];
      const paidNow = this.dice.chance(20) ? BigInt(this.dice.below(total)) * 100n : 0n;
      const received = paidNow > 0n ? { mode: 'cash', amountMinor: paidNow } : null;
      const dueDate = this.dice.chance(30) ? this.dice.oneOf([today, '2025-07-01']) : null;
      await this.with(party, way).bill(id, total, { received, dueDate });
      this.note({ id, party, way, what: 'bill', amount: paise(total) - paidNow });
    },
    /** A payment that is linked to some of the party's bills, or to none. Its amount can exceed the bills. */
    pay: async (party: string, way: Way) => {
      const [id, rupees, discount] = [this.id('paid'), this.rupees(), this.dice.chance(20) ? 5 : 0];
      let remaining = paise(rupees + discount);
      const links = this.openBills(party, way).flatMap(({ id: invoiceId }) => {
        const amountMinor = this.dice.chance(50) ? smaller(remaining, this.notes.open(invoiceId)) : 0n;
        remaining -= amountMinor;
        return amountMinor > 0n ? [{ invoiceId, amountMinor }] : [];
      });
      const { paymentId } = await this.with(party, way).pays(rupees, { links, discountMinor: paise(discount) });
      this.note({ id: paymentId, party, way, what: 'money', amount: paise(rupees + discount) });
      for (const { invoiceId, amountMinor } of links)
        this.notes.settlements.push({ ends: [paymentId, invoiceId], amount: amountMinor });
      return id;
    },
    /** Money that is paid back, e.g. an advance, a refund for returned goods, or a bounced cheque. */
    refund: async (party: string, way: Way) => {
      const rupees = this.rupees();
      const { paymentId } = await this.with(party, way).refund(rupees);
      this.note({ id: paymentId, party, way: way === 'in' ? 'out' : 'in', what: 'money', amount: paise(rupees) });
    },
    returnGoods: async (party: string, way: Way) => {
      const bill = this.dice.oneOf(this.notes.of(party, way, 'bill').filter(({ returned }) => !returned));
      const rupees = bill && this.dice.below(Number(bill.amount / 100n));
      if (!bill || !rupees) return;
      const { invoiceId: id } = await this.with(party, way).returnGoods(bill.id, rupees);
      this.note({ id, party, way, what: 'return', amount: paise(rupees) });
      this.note({ ...bill, returned: true });
    },
    setOff: async (party: string, way: Way) => {
      const bill = this.dice.oneOf(this.openBills(party, way));
      const counterparts = [
        ...this.notes.of(party, way, 'return'),
        ...this.openBills(party, way === 'in' ? 'out' : 'in'),
      ];
      const other = this.dice.oneOf(counterparts.filter(({ id }) => this.notes.open(id) > 0n));
      if (!bill || !other) return;
      const amount = smaller(this.notes.open(bill.id), this.notes.open(other.id));
      this.notes.settlements.push({ ends: [bill.id, other.id], amount });
      const links = new Map<string, bigint>();
      for (const { ends, amount } of this.notes.settlements) {
        const [id] = ends.filter((end) => end !== bill.id);
        if (!ends.includes(bill.id) || !id || this.notes.records.get(id)?.what === 'money') continue;
        links.set(id, (links.get(id) ?? 0n) + amount);
      }
      await this.books.finalizer.setBillLinks(
        bill.id,
        Array.from(links, ([invoiceId, amountMinor]) => ({ invoiceId, amountMinor })),
      );
    },
    open: async (party: string, way: Way) => {
      const rupees = this.dice.chance(30) && party === shop.trader ? -this.rupees() : this.rupees();
      await this.with(party, way).opensWith(rupees, this.dice.oneOf(['2025-03-31', '2025-05-01']));
      this.notes.openingBalances.set(party, way === 'in' ? paise(rupees) : -paise(rupees));
    },
    /** Uses the party's advance for a bill, and expects exactly the amount that `Notebook` calculates. */
    useAdvance: async (party: string, way: Way) => {
      const bill = this.dice.oneOf(this.openBills(party, way));
      if (!bill) return;
      const expected = smaller(this.notes.open(bill.id), this.notes.usable(party, way));
      expect(await this.books.finalizer.applyAdvance(bill.id)).toBe(expected);
      this.notes.unlink(bill.id);
      const linksQuery = sql`SELECT payment_id AS other, amount_minor FROM payment_allocations
          WHERE invoice_id = ${bill.id} AND deleted_at IS NULL
        UNION ALL SELECT payable_invoice_id, amount_minor FROM bill_links
          WHERE receivable_invoice_id = ${bill.id} AND deleted_at IS NULL
        UNION ALL SELECT receivable_invoice_id, amount_minor FROM bill_links
          WHERE payable_invoice_id = ${bill.id} AND deleted_at IS NULL`;
      for (const link of await this.books.db.getAll(linksQuery.sql, linksQuery.params)) {
        this.notes.settlements.push({ ends: [text(link, 'other'), bill.id], amount: minor(link, 'amount_minor') });
      }
    },
    cancelPayment: async (party: string, way: Way) => {
      const payment = this.dice.oneOf(this.notes.of(party, way, 'money'));
      if (!payment) return;
      await this.books.finalizer.cancelPayment(payment.id, 'Bounced');
      this.notes.forget(payment.id);
    },
    cancelBill: async (party: string, way: Way) => {
      const bill = this.dice.oneOf(this.notes.of(party, way, 'bill').filter(({ returned }) => !returned));
      if (!bill) return;
      await this.books.finalizer.cancelInvoice(bill.id, 'Wrong');
      this.notes.forget(bill.id);
    },
    /** Changes a bill to cash. Payments and set-offs no longer settle any part of it. */
    toCash: async (party: string, way: Way) => {
      const bill = this.dice.oneOf(this.notes.of(party, way, 'bill').filter(({ returned }) => !returned));
      if (!bill) return;
      const rupees = Number(bill.amount / 100n) || 1;
      const lines = [line('plain', '1', { unitPrice: `${rupees}`, gstRate: zero })];
      const paid = { partyId: party, docDate: today, lines, paymentMode: 'cash' } as const;
      await this.books.finalizer.amendInvoice(bill.id, documentInput(way === 'in' ? 'sale' : 'purchase', paid));
      this.notes.forget(bill.id);
    },
    /**
     * Makes an order with an advance, and usually a bill from this order. The advance never becomes the party's credit,
     * even if the bill is cancelled.
     */
    order: async (party: string, way: Way) => {
      const [orderId, billId, total] = [this.id('order'), this.id('bill'), 1 + this.rupees()];
      const lines = [line('plain', '1', { unitPrice: `${total}`, gstRate: zero })];
      const amountMinor = paise(1 + this.dice.below(total));
      const common = { partyId: party, docDate: today, lines };
      const [orderType, billType] =
        way === 'in' ? (['sale_order', 'sale'] as const) : (['purchase_order', 'purchase'] as const);
      const { finalizer } = this.books;
      await finalizer.finalizeNew(
        documentInput(orderType, { ...common, receivedRows: [{ mode: 'cash', amountMinor }] }),
        {
          id: orderId,
        },
      );
      if (this.dice.chance(30)) return;
      const conversion = { sources: [orderId], bulk: false };
      const receivedRows = [{ mode: 'advance', amountMinor }];
      await finalizer.finalizeNew(documentInput(billType, { ...common, receivedRows, conversion }), { id: billId });
      if (this.dice.chance(50)) await finalizer.cancelInvoice(billId, 'Wrong');
      // `returned` keeps other steps from returning, cancelling or amending this bill, because it has an advance.
      else this.note({ id: billId, party, way, what: 'bill', amount: paise(total) - amountMinor, returned: true });
    },
  } satisfies Record<string, (party: string, way: Way) => Promise<unknown>>;

  private readonly with = (party: string, way: Way) => tradeWith(this.books, way, today, party);

  async step() {
    const party = this.dice.oneOf<Party>(parties);
    const names = Object.keys(this.steps) as (keyof typeof this.steps)[];
    const name = this.dice.oneOf([...names, 'bill', 'bill', 'pay', 'useAdvance', 'useAdvance'] as const);
    const way = this.dice.oneOf(party.ways);
    await this.steps[name](party.id, way);
    return { party, done: `${name} ${party.id} ${way}` };
  }

  /** The figures that the app shows for some parties, and those that `Notebook` calculates. */
  async onDevice(some: readonly Party[]) {
    const { db } = this.books;
    const [shown, expected] = [[] as unknown[], [] as unknown[]];
    for (const { id } of some) {
      const partyFigures = await readPartyBalances(db, id, today);
      const billFigures = await readOpenBills(db, id, today);
      const open = ways.flatMap((way) => this.openBills(id, way));
      const bills = Object.fromEntries(open.map((bill) => [bill.id, this.notes.open(bill.id)]));
      shown.push([id, partyFigures, billFigures]);
      expected.push([id, everywhere(partyFigures, this.notes.owed(id, 'in')), everywhere(billFigures, bills)]);
    }
    return { shown, expected };
  }

  async inReports() {
    const { run } = this.books;
    const aged = { in: await run('sale_aging', { date: today }), out: await run('purchase_aging', { date: today }) };
    const all = await run('all_parties', { date: today });
    const cell = (page: Page, id: string, column: string) =>
      page.rows.find((row: Page) => row.ref?.id === id)?.[column] ?? null;
    const [shown, expected] = [[] as unknown[], [] as unknown[]];
    for (const { id } of parties) {
      const owed = this.notes.owed(id, 'in');
      const statement = await run('party_statement', { from: '2025-04-01', to: today, party_id: id });
      const nets = ways.flatMap((way) => {
        const net = cell(aged[way], id, 'net');
        return net === null ? [] : [way === 'in' ? inPaise(net) : -inPaise(net)];
      });
      // A party whose balance is 0 can be missing from the ageing reports.
      const aging = nets.find((net) => net !== owed) ?? nets[0] ?? 0n;
      shown.push([id, inPaise(cell(all, id, 'balance')), inPaise(statement.figures.closing_balance), aging]);
      expected.push([id, owed, owed, owed]);
    }
    return { shown, expected };
  }

  /** The open amounts on printed bills and in their UPI QR codes. */
  async papers() {
    const { db } = this.books;
    const { t } = createFormatter('en', english);
    const printing = {
      values: { 'print.balance': true },
      company: await read(db, CompanyRepository.companyQuery(companyId), CompanyRepository.mapCompany),
      firms: await read(db, FirmRepository.firmsQuery(companyId), FirmRepository.mapFirms),
      pictures: new Map(),
      banks: await read(db, PrintingRepository.bankAccountsQuery(companyId), PrintingRepository.mapBankAccounts),
      printFirms: await read(db, BankRepository.printFirmsQuery(companyId), BankRepository.mapPrintFirms),
    };
    const bills = parties.flatMap(({ id }) => this.notes.of(id, 'in', 'bill')).slice(-3);
    const [shown, expected] = [[] as unknown[], [] as unknown[]];
    for (const { id } of bills) {
      const invoice = await read(db, InvoiceRepository.invoiceQuery(id), InvoiceRepository.mapInvoiceOrNull);
      if (!invoice) throw new Error(`no bill ${id}`);
      const { totals, footer } = documentPrintModel(
        {
          shop: printing,
          invoice,
          lines: await read(db, InvoiceRepository.linesQuery(id), InvoiceRepository.mapLines),
          taxes: [],
          settlement: await read(db, InvoiceRepository.settlementQuery(id), InvoiceRepository.mapSettlement),
          party: null,
          partyBalanceMinor: 0n,
          customValues: [],
          accounts: [],
          lineSources: new Map(),
          madeInto: [],
          itemDetails: new Map(),
          earnedPointsC: 0n,
          availablePointsC: 0n,
        },
        { t, product: kelvara, asChallan: false },
      );
      shown.push([id, inPaise(totals.balance), inPaise(/am=([\d.]+)/.exec(footer.upiPayload ?? '')?.[1])]);
      expected.push([id, this.notes.open(id), this.notes.open(id)]);
    }
    return { shown, expected };
  }
}

async function openWalk(seed: number) {
  vi.useFakeTimers({ now: new Date(`${today}T09:00:00Z`), toFake: ['Date'] });
  const books = await openReportShop();
  await books.db.execute("UPDATE bank_accounts SET upi_id = 'x@y', print_upi_qr = 1 WHERE id = ?", [shop.bankId]);
  const printed = { id: 'qr', bank_account_id: shop.bankId, firm_id: firmId, kind: 'upi_qr' };
  await addRow(books.db, 'bank_account_print_firms', printed);
  return new Walk(books, new Dice(seeded(seed)));
}

// These seeds combine most kinds of steps, e.g. an advance with an opening balance, or a refund with a return. Add
// every seed that ever fails.
test.each([3, 8, 11])(
  'after random steps, ledger, lists, payment form, printed bills, QR codes and reports show the same debts (seed %i)',
  async (seed) => {
    const walk = await openWalk(seed);
    const steps: string[] = [];
    const compare = ({ shown, expected }: { shown: unknown; expected: unknown }) =>
      expect(shown, steps.join('\n')).toEqual(expected);
    for (let step = 1; step <= 60; step++) {
      const { party, done } = await walk.step();
      steps.push(done);
      compare(await walk.onDevice(step % 10 === 0 ? parties : [party]));
      if (step % 10 === 0) compare(await walk.inReports());
    }
    compare(await walk.papers());
  },
  60_000,
);
