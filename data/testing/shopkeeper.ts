/*
 * Drives random trading against the `Finalizer`. An action typically picks a live row from the
 * `ServerCopy`, builds an input with the `Dice` and hands it over. Since the copy is filled from
 * outside, actions see their own earlier results there only after the caller has read or received
 * them into it. Accepted inputs are kept by id in two maps, from which amendments, returns and
 * conversions start. The remaining lines of a conversion and the cheques in hand are read from the
 * device's database instead.
 */
import { BillLinks } from '@/domain/documents/billLinks';
import { Conversion } from '@/domain/documents/conversion';
import type { DocType } from '@/domain/documents/documentTypes';
import { toDecimal } from '@/domain/money/decimal';
import { smaller } from '@/domain/money/smaller';
import { ChequeRepository } from '../cashbank/chequeRepository';
import { remainingLines } from '../documents/conversionSource';
import type { DocumentInput, LineInput } from '../finalizer/documents/documentInput';
import type { Finalizer } from '../finalizer/finalizer';
import { paymentKinds } from '../finalizer/kinds';
import type { PaymentInput } from '../finalizer/payments/paymentInput';
import type { CompanyDatabase, Row } from '../store/database';
import { int, minor, text } from '../store/rowReaders';
import { capacity, isLive, owed, settled } from './bookFaults';
import { documentInput, paymentInput } from './books';
import { shop } from './company';
import type { Dice } from './dice';
import type { ServerCopy } from './serverCopy';

const owner = { orgId: shop.orgId, companyId: shop.companyId };
const sources: readonly DocType[] = ['estimate', 'proforma', 'challan', 'sale_order', 'purchase_order'];
const bought: ReadonlySet<string> = new Set(['purchase', 'debit_note', 'purchase_order', 'expense']);

/**
 * `save` compares the drawn mode with this object by identity, so it must stay one shared
 * constant. An equal copy would not count as credit, and no received rows would be drawn for the
 * document.
 */
const onCredit = { paymentMode: 'credit' } as const;
const inCash = { paymentMode: 'cash' } as const;
const byUpi = { paymentMode: 'bank', received: { mode: 'upi', amountMinor: 0n, bankAccountId: shop.bankId } } as const;

/** Makes random transactions with the `Finalizer`. Most are valid. The `Finalizer` refuses the others. */
export class Shopkeeper {
  private readonly db: CompanyDatabase;
  private readonly finalizer: Finalizer;
  private readonly copy: ServerCopy;
  private readonly dice: Dice;
  /**
   * The last accepted input by document id. Cancelled and deleted documents stay in the map, so
   * ids must come from live rows.
   */
  private readonly documents: Map<string, DocumentInput>;
  private readonly payments: Map<string, PaymentInput>;

  /** With a `partner` on another device, both shopkeepers also change each other's records. */
  constructor(db: CompanyDatabase, finalizer: Finalizer, copy: ServerCopy, dice: Dice, partner?: Shopkeeper) {
    // Shares the partner's map itself, not a copy, so that each shopkeeper sees inputs that the
    // other adds later.
    this.documents = partner?.documents ?? new Map();
    this.payments = partner?.payments ?? new Map();
    this.db = db;
    this.finalizer = finalizer;
    this.copy = copy;
    this.dice = dice;
  }

  /** An action does nothing if no stored record suits it. */
  readonly actions = {
    sell: () => this.save('sale'),
    buy: () => this.save('purchase'),
    spend: () => this.save('expense'),
    offer: () => this.save(this.dice.oneOf([...sources, 'sale_order', 'purchase_order'])),
    returnSale: () => this.returnGoods('credit_note', 'sale'),
    returnPurchase: () => this.returnGoods('debit_note', 'purchase'),
    convert: () => this.convert(),
    amend: () => this.amend(),
    cancel: () => this.onDocument((id) => this.finalizer.cancelInvoice(id, 'a mistake')),
    remove: () => this.onDocument((id) => this.finalizer.deleteInvoice(id)),
    setOff: () => this.setOff(),
    pay: () => this.pay(),
    amendPayment: () => this.amendPayment(),
    spreadPayment: () =>
      this.onPayment((id, row) => this.finalizer.setPaymentLinks(id, this.links(row, capacity(row)))),
    useAdvance: () => {
      // This record has no id, so `openBills` leaves out no bill as the record itself, and the
      // filter accepts every document type.
      const bill = this.dice.oneOf(this.openBills({ party_id: shop.trader, firm_id: shop.firmId }, () => true));
      return bill ? this.finalizer.applyAdvance(bill.id) : null;
    },
    cancelPayment: () => this.onPayment((id) => this.finalizer.cancelPayment(id, 'a mistake')),
    removePayment: () => this.onPayment((id) => this.finalizer.deletePayment(id)),
    moveMoney: () => this.finalizer.saveTransfer(this.dice.transfer()),
    closeCheque: () => this.closeCheque(),
    amendTransfer: () => {
      const input = this.dice.transfer();
      // The new values are drawn first, and then a transfer that they suit: an adjustment replaces
      // an adjustment, and another kind replaces another kind. Transfers with a cheque source are
      // left out.
      const fits = (row: Row) =>
        !row.cheque_source_id && `${row.kind}`.includes('adjust') === input.kind.includes('adjust');
      const transfer = this.dice.oneOf(this.copy.rows('cash_transfers').filter((row) => isLive(row) && fits(row)));
      return transfer ? this.finalizer.amendTransfer(text(transfer, 'id'), input) : null;
    },
    removeTransfer: () => {
      const transfer = this.dice.oneOf(this.copy.rows('cash_transfers').filter(isLive));
      return transfer ? this.finalizer.deleteTransfer(text(transfer, 'id')) : null;
    },
    moveGoods: () => this.moveGoods(),
    removeStockTransfer: () => {
      const transfer = this.dice.oneOf(this.copy.rows('stock_transfers').filter(isLive));
      return transfer ? this.finalizer.deleteStockTransfer(text(transfer, 'id')) : null;
    },
  } satisfies Record<string, () => Promise<unknown> | null>;

  private saveNew(input: DocumentInput) {
    // Stores the input after the `Finalizer` accepts it. A refused document rejects the promise
    // and leaves no entry.
    return this.finalizer.finalizeNew(input).then(({ invoiceId }) => this.documents.set(invoiceId, input));
  }

  /** Saves a new document with random values. `more` replaces some of these values, e.g. to test a rare case. */
  save(docType: DocType, more: Partial<DocumentInput> = {}) {
    // The trader appears here and among the suppliers, so it collects bills in both directions,
    // which gives `setOff` something to match.
    const buyer = [shop.customer, shop.farCustomer, shop.trader, shop.trader];
    const payment = ['sale', 'purchase', 'expense'].includes(docType)
      ? this.dice.oneOf([onCredit, onCredit, inCash, onCredit, onCredit, byUpi])
      : onCredit;
    const takesMoney = payment === onCredit && !['estimate', 'proforma', 'challan'].includes(docType);
    return this.saveNew(
      documentInput(docType, {
        docDate: this.dice.date(),
        partyId: this.dice.oneOf(bought.has(docType) ? [shop.supplier, shop.trader] : buyer),
        firmId: this.dice.chance(10) ? shop.otherFirmId : shop.firmId,
        branchId: this.dice.oneOf([shop.godownId, shop.otherGodownId]),
        ...payment,
        lines: this.dice.lines(),
        receivedRows: takesMoney && this.dice.chance(40) ? this.dice.money(this.dice.amount(20_000n)) : null,
        ...(docType === 'sale' && this.dice.chance(20) && { loyaltyPointsC: 100n }),
        ...more,
      }),
    );
  }

  private liveDocuments(...docTypes: readonly string[]): Row[] {
    return this.copy.rows('invoices').filter((row) => isLive(row) && docTypes.includes(text(row, 'doc_type')));
  }

  private returnGoods(docType: DocType, of: DocType) {
    const bill = this.dice.oneOf(this.liveDocuments(of));
    const input = bill && this.documents.get(text(bill, 'id'));
    if (!input?.partyId) return null;
    const { partyId, firmId, branchId, placeOfSupply, supplyType = '', reverseCharge = false, lines } = input;
    // Returns the first line in full. `sourceLineId` is dropped because it ties a converted line
    // to its source, and the return is not a conversion.
    const returned = lines.slice(0, 1).map(({ sourceLineId, ...rest }) => rest);
    return this.saveNew(
      documentInput(docType, {
        partyId,
        firmId,
        branchId,
        placeOfSupply,
        supplyType,
        reverseCharge,
        refInvoiceId: text(bill, 'id'),
        docDate: this.dice.date(),
        lines: returned,
      }),
    );
  }

  private async convert() {
    // Sources with a closing link are finished. Those whose links are all non-closing stay
    // available, so an order can be converted in several parts.
    const closed = new Set(this.copy.rows('document_links').flatMap((link) => (link.closes ? [link.source_id] : [])));
    const source = this.dice.oneOf(this.liveDocuments(...sources).filter((row) => !closed.has(row.id)));
    const input = source && this.documents.get(text(source, 'id'));
    if (!input) return null;
    const remaining = await remainingLines(this.db, text(source, 'id'));
    const advance = minor(source, 'received_minor');
    const lines = remaining.flatMap((rest): LineInput[] => {
      const ordered = input.lines[(int(rest.line, 'line_no') ?? 1) - 1];
      // With 5 left, the new line takes 5 or 1. A line with serial numbers takes all that is left,
      // since its whole list of numbers is copied with it.
      const qty = ordered?.serialNos || this.dice.chance(60) ? rest.remaining : toDecimal('1');
      return ordered && qty.gt(0) ? [{ ...ordered, qty, sourceLineId: text(rest.line, 'id') }] : [];
    });
    const docType = this.dice.oneOf(Conversion.targets(input.docType));
    // Values not replaced here, such as party and firm, come from the source. `receivedRows` must
    // be replaced even if there is no advance, or the source's own rows would be copied as new
    // money. If no line remains, fresh lines without a source line are used.
    await this.saveNew({
      ...input,
      docType,
      docDate: this.dice.date(),
      lines: lines.length > 0 ? lines : this.dice.lines(),
      receivedRows: advance > 0n ? [{ id: 'advance', mode: 'advance', amountMinor: advance }] : null,
      conversion: { sources: [text(source, 'id')], bulk: false, keepOpen: this.dice.chance(50) },
    });
  }

  private onDocument(work: (id: string) => Promise<unknown>) {
    const documents = this.liveDocuments('sale', 'purchase', 'expense', 'credit_note', 'debit_note', ...sources);
    const converted = new Set(this.copy.rows('document_links').flatMap((link) => [link.source_id, link.bill_id]));
    const tied = documents.filter((row) => converted.has(row.id));
    // Prefers converted documents and their bills, which are the most error-prone.
    const document = this.dice.oneOf(tied.length > 0 && this.dice.chance(40) ? tied : documents);
    return document ? work(text(document, 'id')) : null;
  }

  private amend() {
    return this.onDocument(async (id) => {
      const old = this.documents.get(id);
      if (!old) return;
      // Only a bill without links is switched to cash, since the switch would unlink its payments.
      const mayMove = settled(this.copy).bills.get(id) === 0n;
      // Lines of a converted document are kept because fresh ones would lose their `sourceLineId`.
      // Its received rows are kept too, since they may carry the advance of the source. A failed
      // condition spreads `false`, which adds nothing, so the old value remains.
      const input: DocumentInput = {
        ...old,
        docDate: this.dice.chance(50) ? this.dice.date() : old.docDate,
        lines: old.conversion || this.dice.chance(30) ? old.lines : this.dice.lines(),
        branchId: this.dice.oneOf([shop.godownId, shop.otherGodownId]),
        ...(this.dice.chance(20) && { firmId: this.dice.oneOf([shop.firmId, shop.otherFirmId]) }),
        ...(this.dice.chance(20) &&
          !bought.has(old.docType) && { partyId: this.dice.oneOf([shop.customer, shop.trader]) }),
        ...(this.dice.chance(20) && !old.conversion && { receivedRows: null }),
        ...(this.dice.chance(20) && mayMove && !old.receivedRows && old.docType === 'sale' && { paymentMode: 'cash' }),
      };
      await this.finalizer.amendInvoice(id, input);
      // Reached only if the amendment succeeds, so a refusal leaves the previous input in the map.
      this.documents.set(id, input);
    });
  }

  /** Open bills of the same party and firm as `record`, with their open amounts. */
  private openBills(record: Row, fits: (docType: string) => boolean) {
    const { bills } = settled(this.copy);
    return this.copy.rows('invoices').flatMap((bill) => {
      // For example, 50,000 paise owed with 20,000 settled leaves 30,000 open.
      const openMinor = owed(bill) - bills.get(text(bill, 'id'));
      // The record may itself be an invoice, as in `setOff`, and must not be linked to itself.
      const isSameParty = bill.party_id === record.party_id && bill.firm_id === record.firm_id && bill.id !== record.id;
      const isOpen = isLive(bill) && bill.payment_mode === 'credit' && openMinor > 0n;
      return isSameParty && isOpen && fits(text(bill, 'doc_type')) ? [{ id: text(bill, 'id'), openMinor }] : [];
    });
  }

  private links(payment: Row, most: bigint) {
    const types = paymentKinds[payment.kind === 'out' ? 'out' : 'in'].billTypes;
    let remaining = most;
    return this.openBills(payment, (docType) => types.includes(docType)).flatMap(({ id, openMinor }) => {
      const amountMinor = this.dice.amount(smaller(openMinor, remaining));
      // Subtracted even if the link is then left out by chance, so the links may add up to less
      // than `most`. With a limit of 1,000, a first draw of 600 leaves a limit of 400 for the next
      // bill.
      remaining -= amountMinor;
      return amountMinor > 0n && this.dice.chance(70) ? [{ invoiceId: id, amountMinor }] : [];
    });
  }

  private setOff() {
    const traded = this.liveDocuments('sale', 'purchase', 'expense', 'credit_note', 'debit_note');
    const bill = this.dice.oneOf(traded.filter((row) => row.party_id === shop.trader && row.payment_mode === 'credit'));
    if (!bill) return null;
    const others = this.openBills(bill, (docType) => BillLinks.canLink(text(bill, 'doc_type'), docType));
    const rows = others
      .slice(0, 2)
      .map((other) => ({ invoiceId: other.id, amountMinor: this.dice.amount(smaller(other.openMinor, 3_000n)) }));
    return this.finalizer.setBillLinks(text(bill, 'id'), rows);
  }

  private paymentOf(kind: 'in' | 'out', partyId: string): PaymentInput {
    const total = this.dice.amount(60_000n);
    const rows = this.dice.money(total);
    // Shaped like a payment row, since `openBills` compares its columns with those of invoices.
    // The firm is fixed, so bills of the other firm get no links.
    const links = this.links({ kind, party_id: partyId, firm_id: shop.firmId }, total);
    return paymentInput(total, {
      kind,
      partyId,
      rows,
      links,
      payDate: this.dice.date(),
      discountMinor: BigInt(this.dice.below(3)),
    });
  }

  private async pay() {
    const kind = this.dice.oneOf(['in', 'out'] as const);
    const input = this.paymentOf(kind, this.dice.oneOf([kind === 'in' ? shop.customer : shop.supplier, shop.trader]));
    const { paymentId } = await this.finalizer.finalizePayment(input);
    this.payments.set(paymentId, input);
  }

  private onPayment(work: (id: string, row: Row) => Promise<unknown>) {
    const payment = this.dice.oneOf(this.copy.rows('payments').filter(isLive));
    return payment ? work(text(payment, 'id'), payment) : null;
  }

  private amendPayment() {
    return this.onPayment(async (id) => {
      const old = this.payments.get(id);
      if (!old) return;
      // Either changes the notes alone or draws new amounts, links and date for the same kind and
      // party. The first case sends the links of the stored input again, even if `spreadPayment`
      // has set others since.
      const input = this.dice.chance(30)
        ? { ...old, notes: 'seen' }
        : this.paymentOf(old.kind ?? 'in', old.partyId ?? '');
      await this.finalizer.amendPayment(id, input);
      this.payments.set(id, input);
    });
  }

  private async closeCheque() {
    const { sql, params } = ChequeRepository.chequesQuery(shop.companyId);
    // A cheque with a `transferId` already has its transfer. Skipping it avoids closing a cheque
    // twice.
    const inHand = ChequeRepository.mapCheques(await this.db.getAll(sql, params)).filter(
      (cheque) => !cheque.transferId,
    );
    const cheque = this.dice.oneOf(inHand);
    if (!cheque) return null;
    const { sourceId, rowId, amountMinor, direction } = cheque;
    const bank = this.dice.chance(50) ? shop.bankId : null;
    // The direction decides which side gets the bank: an incoming cheque is deposited to it, any
    // other is withdrawn from it. The whole amount of the cheque is moved.
    return this.finalizer.saveTransfer({
      ...owner,
      ...(direction === 'in'
        ? { kind: 'cheque_deposit', toBankAccountId: bank }
        : { kind: 'cheque_withdraw', fromBankAccountId: bank }),
      date: this.dice.date(),
      amountMinor,
      cheque: { sourceId, rowId },
    });
  }

  private moveGoods() {
    const [fromGodownId, toGodownId] = this.dice.chance(50)
      ? [shop.godownId, shop.otherGodownId]
      : [shop.otherGodownId, shop.godownId];
    // Half units exercise fractional quantities: a draw of 2 gives 3.5, and a draw of 0 still
    // moves 1.5.
    const lines = [shop.soap, shop.oil].map((itemId) => ({ itemId, qty: toDecimal(`${1 + this.dice.below(4)}.5`) }));
    return this.finalizer.saveStockTransfer(
      { ...owner, date: this.dice.date(), fromGodownId, toGodownId, lines },
      { confirmShort: true },
    );
  }
}
