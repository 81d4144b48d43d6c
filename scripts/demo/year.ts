import type { DocumentInput, LineInput } from '@/data/finalizer/documents/documentInput';
import type { SplitRow } from '@/data/finalizer/records';
import { StockRepository } from '@/data/stock/stockRepository';
import { Allocation } from '@/domain/documents/allocation';
import { toDecimal } from '@/domain/money/decimal';
import { seeded } from '@/domain/testing/seeded';
import type { OpenCompany } from './device';
import { type KnownPerson, rupees, type Shelves, type StockedGood } from './shelves';

interface OpenBill {
  readonly invoiceId: string;
  readonly docDate: string;
  readonly number: string;
  readonly balanceMinor: bigint;
}

const days = 365;
const dayMs = 24 * 3600_000;

/** The first day of the year that ends on the day `until`. */
export const firstDay = (until: string) => new Date(Date.parse(until) - (days - 1) * dayMs).toISOString().slice(0, 10);

/** Quantities are counted in thousandths: floating-point numbers would cause rounding errors in the stock. */
const qtyText = (thousandths: number) => toDecimal(`${thousandths}`).div(1000);

/**
 * Writes one year of a grocery's business. The random numbers have a fixed seed, so the same shop always gets the same
 * bills.
 */
export class Year {
  private readonly company: OpenCompany;
  private readonly shelves: Shelves;
  private readonly randomBelow = seeded(2024);
  private readonly stock = new Map<string, number>();
  private readonly unpaid = new Map<string, OpenBill[]>();
  private readonly owner;
  private date = '';
  /** The seconds since the shop opened on this day. */
  private seconds = 0;
  /** The cash in the till, in paise. */
  private cash = 0n;

  constructor(company: OpenCompany, shelves: Shelves) {
    this.company = company;
    this.shelves = shelves;
    const { orgId, companyId } = company;
    this.owner = { orgId, companyId, firmId: shelves.firmId, branchId: shelves.godownId };
  }

  /** Writes up to `bills` sales, spread over the days of the year, with purchases, payments and expenses. */
  async trade(bills: number, until: string, onDay: (sold: number) => void): Promise<void> {
    const start = Date.parse(firstDay(until));
    for (let day = 0; day < days; day += 1) {
      this.date = new Date(start + day * dayMs).toISOString().slice(0, 10);
      this.seconds = 0;
      if (day === 0) await this.open();
      const [from, to] = [day, day + 1].map((past) => Math.floor((bills * past) / days)) as [number, number];
      await this.restock(day === 0 ? 1 : to - from);
      await this.payCosts(bills);
      for (let bill = from; bill < to; bill += 1) await this.serve(bill);
      if (day % 7 === 6) await this.settle();
      onDay(to);
    }
  }

  /** The next second of the current day, between 09:00 and 21:00 in India. */
  private now(): Date {
    this.seconds = Math.min(this.seconds + 1, 719 * 60);
    return new Date(Date.parse(`${this.date}T03:30:00Z`) + this.seconds * 1000);
  }

  private oneOf<T>(list: readonly T[]): T {
    return list[this.randomBelow(list.length)] as T;
  }

  private chance(percent: number): boolean {
    return this.randomBelow(100) < percent;
  }

  private async save(input: Pick<DocumentInput, 'docType' | 'lines'> & Partial<DocumentInput>) {
    const terms = { docDate: this.date, placeOfSupply: this.company.stateCode, paymentMode: 'credit' };
    const saved = await this.company.finalizer.finalizeNew({ ...this.owner, ...terms, ...input }, { now: this.now() });
    if (input.paymentMode === 'cash' && !input.receivedRows) {
      this.cash += input.docType === 'sale' ? saved.grandTotalMinor : -saved.grandTotalMinor;
    }
    return saved;
  }

  private transfer(kind: 'cash_to_bank' | 'bank_adjust_add' | 'cash_adjust_add', amountMinor: bigint) {
    const { companyId, orgId } = this.company;
    const toBankAccountId = kind === 'cash_adjust_add' ? null : this.shelves.bankId;
    const input = { orgId, companyId, kind, amountMinor, date: this.date, toBankAccountId };
    return this.company.finalizer.saveTransfer(input, { now: this.now() });
  }

  private async open() {
    await this.transfer('bank_adjust_add', 50_000_000n);
    await this.transfer('cash_adjust_add', 2_500_000n);
    this.cash = 2_500_000n;
    const { db, hlc, deviceId } = this.company;
    const stock = new StockRepository(db, hlc, { deviceId });
    for (const good of this.shelves.goods.slice(0, 50)) {
      const { id: itemId, cost } = good;
      const asOf = new Date(`${this.date}T00:00:00Z`);
      await stock.recordOpeningStock({
        ...this.owner,
        itemId,
        qty: toDecimal('40'),
        costPerUnit: toDecimal(rupees(cost)),
        asOf,
      });
      this.stock.set(itemId, 40_000);
    }
  }

  private line(good: StockedGood, thousandths: number, paise: number, inclusive: boolean): LineInput {
    return {
      itemId: good.id,
      description: good.name,
      hsnSac: good.hsn,
      unitCode: good.unit,
      qty: qtyText(thousandths),
      unitPrice: toDecimal(rupees(paise)),
      inclusive,
      gstRate: toDecimal(good.gst ?? '0'),
      taxCode: good.gst === null ? 'exempt' : 'gst',
      taxGroupId: good.taxGroupId,
      mrp: toDecimal(rupees(good.mrp)),
    };
  }

  /**
   * Picks what one customer buys, and takes it from the stock. `worth` is the price in paise. The first goods of the
   * list sell best.
   */
  private basket(): { lines: LineInput[]; worth: number } {
    const { goods } = this.shelves;
    const lines = new Map<string, LineInput>();
    let worth = 0;
    for (let wanted = 1 + this.randomBelow(6); wanted > 0; wanted -= 1) {
      const good = goods[Math.min(this.randomBelow(goods.length), this.randomBelow(goods.length))] as StockedGood;
      const thousandths = good.unit === 'KGS' ? 250 * (1 + this.randomBelow(12)) : 1000 * (1 + this.randomBelow(3));
      const inStock = this.stock.get(good.id) ?? 0;
      if (inStock < thousandths || lines.has(good.id)) continue;
      this.stock.set(good.id, inStock - thousandths);
      lines.set(good.id, this.line(good, thousandths, good.mrp, true));
      worth += (good.mrp * thousandths) / 1000;
    }
    return { lines: [...lines.values()], worth };
  }

  /** Writes the bill of one customer. Most customers pay in cash and leave no name. */
  private async serve(bill: number) {
    const { lines, worth } = this.basket();
    if (lines.length === 0) return;
    const { customers } = this.shelves;
    if (customers.length === 0 || this.chance(65)) {
      const sold = await this.save({ docType: 'sale', paymentMode: 'cash', lines });
      if (bill % 400 === 399) {
        await this.company.finalizer.cancelInvoice(sold.invoiceId, 'Entered twice', { now: this.now() });
        this.cash -= sold.grandTotalMinor;
      }
      return;
    }
    const customer = this.oneOf(customers);
    if (bill % 60 === 59) await this.save({ docType: 'estimate', partyId: customer.id, lines });
    // Some customers pay about half at once, in whole tens of rupees.
    const received = this.chance(30) ? BigInt(Math.floor(worth / 2000) * 1000) : 0n;
    const receivedRows: SplitRow[] = received > 0n ? [{ mode: 'cash', amountMinor: received }] : [];
    const sold = await this.save({ docType: 'sale', partyId: customer.id, lines, receivedRows });
    this.cash += received;
    const balanceMinor = sold.grandTotalMinor - received;
    if (bill % 90 === 89 && lines[0]) {
      const { invoiceId: refInvoiceId, number: refInvoiceNumber } = sold;
      const returned = { refInvoiceId, refInvoiceNumber, refInvoiceDate: this.date, lines: lines.slice(0, 1) };
      await this.save({ docType: 'credit_note', partyId: customer.id, ...returned });
    }
    this.owe(customer, { ...sold, docDate: this.date, balanceMinor });
    // Half of the customers with a name pay the rest at once, by UPI.
    if (this.chance(50)) await this.pay(customer, balanceMinor, 'upi');
  }

  private owe({ id }: KnownPerson, { invoiceId, docDate, number, balanceMinor }: OpenBill) {
    this.unpaid.set(id, [...(this.unpaid.get(id) ?? []), { invoiceId, docDate, number, balanceMinor }]);
  }

  /** Writes a payment, and links it to the oldest bills first. */
  private async pay(person: KnownPerson, amountMinor: bigint, mode: 'cash' | 'upi' | 'bank') {
    const bills = this.unpaid.get(person.id) ?? [];
    if (amountMinor <= 0n) return;
    const { rows: links } = Allocation.auto(amountMinor, bills);
    const kind = person.kind === 'supplier' ? 'out' : 'in';
    const bankAccountId = mode === 'cash' ? null : this.shelves.bankId;
    const input = { ...this.owner, kind, partyId: person.id, payDate: this.date, mode, bankAccountId } as const;
    await this.company.finalizer.finalizePayment({ ...input, amountMinor, links }, { now: this.now() });
    if (mode === 'cash') this.cash += amountMinor;
    const paid = new Map(links.map((link) => [link.invoiceId, link.amountMinor]));
    const openBills = bills.map((bill) => ({
      ...bill,
      balanceMinor: bill.balanceMinor - (paid.get(bill.invoiceId) ?? 0n),
    }));
    this.unpaid.set(
      person.id,
      openBills.filter(({ balanceMinor }) => balanceMinor > 0n),
    );
  }

  /** Buys the goods that run low, each from the same supplier every time. */
  private async restock(billsToday: number) {
    const { goods, suppliers } = this.shelves;
    if (suppliers.length === 0) return;
    const orders = new Map<KnownPerson, LineInput[]>();
    // The more bills there are in a day, the more stock the shop needs.
    const enough = 1000 * Math.max(12, Math.ceil((billsToday * 60) / goods.length));
    for (const [index, good] of goods.entries()) {
      const inStock = this.stock.get(good.id) ?? 0;
      if (inStock >= enough) continue;
      const supplier = suppliers[index % suppliers.length] as KnownPerson;
      const thousandths = 4 * enough;
      this.stock.set(good.id, inStock + thousandths);
      orders.set(supplier, [...(orders.get(supplier) ?? []), this.line(good, thousandths, good.cost, false)]);
    }
    for (const [supplier, lines] of orders) {
      for (let start = 0; start < lines.length; start += 40) {
        const supplierBillNo = `${1000 + this.randomBelow(9000)}`;
        const bought = { partyId: supplier.id, supplierBillNo, lines: lines.slice(start, start + 40) };
        const bill = await this.save({ docType: 'purchase', ...bought });
        this.owe(supplier, { ...bill, docDate: this.date, balanceMinor: bill.grandTotalMinor });
      }
    }
  }

  /**
   * At the end of a week, pays the purchase bills that are at least two weeks old, takes payments from some customers,
   * and brings spare cash to the bank.
   */
  private async settle() {
    const due = new Date(Date.parse(this.date) - 14 * dayMs).toISOString().slice(0, 10);
    for (const supplier of this.shelves.suppliers) {
      const old = (this.unpaid.get(supplier.id) ?? []).filter(({ docDate }) => docDate <= due);
      const amount = old.reduce((sum, { balanceMinor }) => sum + balanceMinor, 0n);
      await this.pay(supplier, amount, 'bank');
    }
    for (const customer of this.shelves.customers) {
      const owed = (this.unpaid.get(customer.id) ?? []).reduce((sum, { balanceMinor }) => sum + balanceMinor, 0n);
      if (this.chance(25)) await this.pay(customer, this.chance(70) ? owed : owed / 2n, this.oneOf(['cash', 'upi']));
    }
    const spare = this.cash - 1_000_000n;
    if (spare <= 0n) return;
    await this.transfer('cash_to_bank', spare);
    this.cash -= spare;
  }

  /** Pays the running costs, in whole rupees: a payment may not exceed the rounded total of its bill. */
  private async payCosts(bills: number) {
    const dayOfMonth = Number(this.date.slice(8));
    if (dayOfMonth === 1) await this.spend('Rent', 300 * bills, 'bank');
    if (dayOfMonth === 5) await this.spend('Salaries', 400 * bills, 'bank');
    if (dayOfMonth === 10) await this.spend('Electricity', 100 * bills, 'bank');
    if (dayOfMonth === 20 && this.chance(30)) await this.spend('Repairs', 50_000 + 100 * this.randomBelow(900), 'cash');
    if (dayOfMonth % 7 === 3) await this.spend('Transport', 20_000 + 100 * this.randomBelow(200), 'cash');
    if (dayOfMonth % 5 === 4) await this.spend('Tea and snacks', 5_000 + 100 * this.randomBelow(50), 'cash');
  }

  /** Writes an expense that is paid at once. If it was paid from the bank, a payment row names the bank account. */
  private spend(name: string, paise: number, from: 'cash' | 'bank') {
    const bank: SplitRow = { mode: 'bank', amountMinor: BigInt(paise), bankAccountId: this.shelves.bankId };
    const line = {
      description: name,
      qty: toDecimal('1'),
      unitPrice: toDecimal(rupees(paise)),
      gstRate: toDecimal('0'),
    };
    return this.save({
      docType: 'expense',
      expenseAccountCode: this.shelves.expenses[name],
      paymentMode: 'cash',
      receivedRows: from === 'bank' ? [bank] : null,
      lines: [line],
    });
  }
}
