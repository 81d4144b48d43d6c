/*
 * Builds a table of writes that a test device can make, from billing to settings, each as a
 * function that waits for a device and pairs with the permissions it falls under. Small helpers
 * make the inputs from shared fixtures, so a row states only what is special about it. State
 * passes between rows through the device's database: a new document is saved under its type as id,
 * and later rows amend, link, cancel or delete 'sale', 'purchase' or 'expense' by that id. Moving,
 * renaming or removing a row can therefore break rows further down.
 */
import { AiRepository } from '@/data/assistant/aiRepository';
import { ExpenseItemRepository } from '@/data/cashbank/expenseItemRepository';
import { CompanyRepository } from '@/data/company/companyRepository';
import { FirmRepository } from '@/data/company/firmRepository';
import { TaxRepository } from '@/data/company/taxRepository';
import { InvoiceRepository } from '@/data/documents/invoiceRepository';
import type { DocumentInput } from '@/data/finalizer/documents/documentInput';
import { ItemImageRepository } from '@/data/items/itemImageRepository';
import { MasterRepository } from '@/data/items/masterRepository';
import { UnitConversionRepository } from '@/data/items/unitConversionRepository';
import { LoyaltyRepository } from '@/data/parties/loyaltyRepository';
import { PartyRateRepository } from '@/data/parties/partyRateRepository';
import { PrintingRepository } from '@/data/printing/printingRepository';
import { recreateAsDraft } from '@/data/rejections/notices';
import { documentInput, line, paymentInput } from '@/data/testing/books';
import { shop } from '@/data/testing/company';
import { Perm } from '@/domain/company/permissions';
import { DocTypeSpecs } from '@/domain/documents/documentTypes';
import { toDecimal } from '@/domain/money/decimal';
import { billing } from '../sync/rules/rights';
import type { TestDevice } from './testDevice';

/**
 * The device comes in as an argument, so the table can be built before a device exists. Results
 * have no common type, and no row receives the result of another: a later row finds its record by
 * a fixed id or by a query.
 */
type Work = (device: TestDevice) => Promise<unknown>;
const owner = { orgId: shop.orgId, companyId: shop.companyId };
/**
 * The trader is renamed to partyId so that the inputs below can take it in shorthand. It is the
 * default party of documents and payments.
 */
const { orgId, companyId, firmId, trader: partyId } = shop;
const [one, date] = [toDecimal('1'), '2025-06-15'];

/**
 * A batch line and a serial line together, so that each document built from them touches both
 * kinds of tracking. The stock rows further down use the serials S2, S3 and S4, which keeps them
 * apart from S1 here.
 */
const tracked = [line('syrup', '1', { batch: { batchNo: 'B1' } }), line('phone', '1', { serialNos: ['S1'] })];
/**
 * An expense gets one plain line in place of the tracked ones. `more` is spread last, so it wins
 * over the defaults: 'sale edited' passes shop.customer as partyId, and that replaces the trader.
 */
const input = (docType: DocumentInput['docType'], more: Partial<DocumentInput> = {}) =>
  documentInput(docType, { partyId, lines: docType === 'expense' ? [line('plain', '1')] : tracked, ...more });
/**
 * Takes the id first and passes the rest to `input`, whose parameter types it borrows, so the two
 * signatures cannot drift apart. The input is built only when the work runs. The rows for new
 * documents pass the type twice, as id and as type, which is why a later row can refer to the new
 * sale as 'sale'.
 */
export const saveDocument =
  (id: string, ...given: Parameters<typeof input>): Work =>
  (d) =>
    d.finalizer.finalizeNew(input(...given), { id });
/**
 * One link for part of an amount. With the default of 100n, a payment of 200n leaves 100n
 * unlinked, and the edited payment out of 300n leaves 200n.
 */
const links = (invoiceId: string, amountMinor = 100n) => [{ invoiceId, amountMinor }];
/**
 * The mode doubles as the id of the row, which is unique here because there is one row per
 * document. Order types get 'cash' when they are created, and the bill made from the sale order
 * gets 'advance'.
 */
const money = (mode: string) => ({ receivedRows: [{ id: mode, mode, amountMinor: 100n }] });
/**
 * The direction picks the bill: 'in' settles 'sale' and 'out' settles 'purchase', so both
 * documents must be there before a payment is made. The mode has to stay 'cheque', because 'cheque
 * deposited' names the payment 'in' as its source. Editing 'out' through this helper also links it
 * to the purchase again, after an earlier row has emptied its links.
 */
const payment = (kind: 'in' | 'out', amount = 200n) =>
  paymentInput(amount, { kind, partyId, mode: 'cheque', links: links(kind === 'in' ? 'sale' : 'purchase') });
/**
 * `as const` keeps `kind` a literal, where it would otherwise widen to string. Other rows spread
 * this object and override `kind` or the amount. The 200n matches the default of `payment`, so the
 * deposit carries the same amount as the cheque it takes from 'in'.
 */
const transfer = { ...owner, date, amountMinor: 200n, toBankAccountId: shop.bankId, kind: 'cash_to_bank' } as const;
/**
 * Holds no quantity, since the two users name it differently: opening stock adds `qty`, an
 * adjustment adds `delta`. The godown is given as the branch.
 */
const stock = { ...owner, branchId: shop.godownId, itemId: shop.phone, costPerUnit: one };
/**
 * Used twice for the same item and godown, first with S2 and then with S3, so the second call
 * states an existing opening again with only the serial changed. Date(0) is the start of 1970,
 * well before the 2025 date of the other rows.
 */
const openStock =
  (serial: string): Work =>
  (d) =>
    d.stock.recordOpeningStock({ ...stock, qty: one, serialNos: [serial], asOf: new Date(0) });
/**
 * The id decides which party is meant. The first row passes null, and the next two pass the trader
 * with 5n and then 7n, so the last one changes an opening that is already there. The name is made
 * from the amount, so the trader's name changes from 'Owes 5' to 'Owes 7' as well.
 */
const party =
  (id: string | null, amountMinor: bigint): Work =>
  (d) =>
    d.parties.save({
      ...owner,
      id,
      fields: { name: `Owes ${amountMinor}` },
      customFields: { field: 'x' },
      opening: { side: 'payable', amountMinor, asOf: date },
    });
/**
 * Saves under the fixed id shop.otherBankId, which the row 'bank deleted' then removes, so this
 * one has to come first.
 */
const bank: Work = (d) => {
  const fields = {
    name: 'B',
    bankName: '',
    accountNo: '',
    ifsc: '',
    upiId: '',
    holderName: '',
    printUpiQr: true,
    printDetails: false,
  };
  // The firm lists agree with the two print flags: one firm for the UPI code, which is switched
  // on, and none for the details, which are off. The opening carries its direction in its sign,
  // -5n, where a party or ledger opening names a side.
  return d.banks.save({
    ...owner,
    id: shop.otherBankId,
    fields,
    printFirms: { upi_qr: [firmId], details: [] },
    opening: { amountMinor: -5n, asOf: date },
  });
};
/**
 * Shared by the rows that create a godown and a firm, so a field changed here changes both inputs.
 * The ids of the organisation and company are left out, and each row adds them.
 */
const firm = {
  name: 'F',
  gstin: '',
  phone: '',
  email: '',
  address: '',
  pincode: '',
  stateCode: '27',
  description: '',
  businessType: '',
  businessCategory: '',
};
const picture = { thumb: 'x', full: 'x', width: 1, height: 1, contentType: 'image/webp' };
/**
 * This and the next three helpers build repositories that the device does not carry itself. They
 * use the device's own database and clock, so these writes are stamped in one sequence with those
 * of the finalizer.
 */
const documents = (d: TestDevice) => new InvoiceRepository(d.db, d.hlc);
const masters = (d: TestDevice) => new MasterRepository(d.db, d.hlc);
const printing = (d: TestDevice) => new PrintingRepository(d.db, d.hlc);
/**
 * Company and user are fixed in the constructor, which is why the rows for a word and a habit pass
 * no owner.
 */
const assistant = (d: TestDevice) => new AiRepository(d.db, d.hlc, { ...owner, userId: 'me' });
/**
 * Since one permission of a list is enough, listing them all admits a user who holds at least one,
 * whichever it is.
 */
const anyone = Object.values(Perm);

/**
 * Actions of the app that are uploaded, each with the permissions of which the user needs at least one. Each action is
 * one database transaction, and builds on the earlier ones of this list.
 */
export const appTransactions: readonly (readonly [what: string, rights: readonly string[], work: Work])[] = [
  ...DocTypeSpecs.all.map(
    ({ docType, perm }) =>
      [
        `new ${docType}`,
        [perm],
        saveDocument(docType, docType, docType.endsWith('order') ? money('cash') : {}),
      ] as const,
  ),
  [
    'order billed',
    [Perm.salesInvoice],
    saveDocument('billed', 'sale', {
      ...money('advance'),
      conversion: { sources: ['sale_order'], bulk: false, keepOpen: false },
    }),
  ],
  ['sale with points', [Perm.salesInvoice], saveDocument('points', 'sale', { loyaltyPointsC: 100n })],
  [
    'return set off',
    [Perm.salesReturn],
    saveDocument('return', 'credit_note', { refInvoiceId: 'sale', billLinks: links('sale') }),
  ],
  [
    'draft of a refused sale',
    [Perm.salesInvoice],
    async (d) => {
      // The sale was saved normally by an earlier row. Its stored row and lines serve as the
      // content of the notice, so the draft starts from data in the shape the database really has.
      const invoice = await d.db.get("SELECT * FROM invoices WHERE id = 'sale'");
      const lines = await d.db.getAll("SELECT * FROM invoice_lines WHERE invoice_id = 'sale'");
      // The payload is passed as JSON text, with the invoice and its lines side by side. The next
      // row looks the draft up by its status instead of an id, which picks out the right document
      // only while there is a single draft.
      await recreateAsDraft(d.db, { id: 'notice', payload: JSON.stringify({ invoice, lines }) }, d);
    },
  ],
  [
    'draft finished',
    [Perm.salesInvoice],
    async (d) =>
      d.finalizer.finalizeInvoice(`${(await d.db.get("SELECT id FROM invoices WHERE status = 'draft'")).id}`),
  ],
  [
    'fields of a sale',
    [Perm.salesInvoice, Perm.salesAmend],
    (d) => documents(d).writeCustomValues({ ...owner, invoiceId: 'sale', values: { field: 'x' } }),
  ],
  [
    'rates of a party',
    billing,
    (d) =>
      new PartyRateRepository(d.db, d.hlc).remember({ ...owner, partyId, side: 'sale' }, [
        { itemId: shop.soap, price: one, inclusive: false },
      ]),
  ],
  ['sale printed', anyone, (d) => printing(d).markPrinted('sale')],
  [
    'sale edited',
    [Perm.salesAmend],
    (d) => d.finalizer.amendInvoice('points', input('sale', { firmId: shop.otherFirmId, partyId: shop.customer })),
  ],
  [
    'purchase edited',
    [Perm.purchasesAmend],
    (d) => d.finalizer.amendInvoice('purchase', input('purchase', { notes: 'x' })),
  ],
  [
    'expense edited',
    [Perm.expensesWrite],
    (d) => d.finalizer.amendInvoice('expense', input('expense', { notes: 'x' })),
  ],
  ['bills set off', [Perm.salesAmend, Perm.paymentsIn], (d) => d.finalizer.setBillLinks('purchase', links('sale'))],
  ['payment in', [Perm.paymentsIn], (d) => d.finalizer.finalizePayment(payment('in'), { id: 'in' })],
  ['payment out', [Perm.paymentsOut], (d) => d.finalizer.finalizePayment(payment('out'), { id: 'out' })],
  ['payment printed', anyone, (d) => printing(d).markPaymentPrinted('in')],
  ['advance used', [Perm.paymentsIn], (d) => d.finalizer.applyAdvance('billed')],
  ['bill taken off a payment out', [Perm.paymentsOut], (d) => d.finalizer.setPaymentLinks('out', [])],
  ['payment out edited', [Perm.purchasesAmend], (d) => d.finalizer.amendPayment('out', payment('out', 300n))],
  ['bill of an order cancelled', [Perm.salesCancel], (d) => d.finalizer.cancelInvoice('billed', 'x')],
  ['payment in edited', [Perm.salesAmend], (d) => d.finalizer.amendPayment('in', { ...payment('in'), notes: 'x' })],
  [
    'cheque deposited',
    [Perm.cashbankTransfer],
    (d) =>
      d.finalizer.saveTransfer(
        { ...transfer, kind: 'cheque_deposit', cheque: { sourceId: 'in', rowId: '' } },
        { id: 'deposit' },
      ),
  ],
  ['cheque opened again', [Perm.cashbankTransfer], (d) => d.finalizer.deleteTransfer('deposit')],
  ['payment in cancelled', [Perm.salesCancel], (d) => d.finalizer.cancelPayment('in', 'x')],
  ['purchase deleted', [Perm.purchasesCancel], (d) => d.finalizer.deleteInvoice('purchase')],
  ['payment out deleted', [Perm.purchasesCancel], (d) => d.finalizer.deletePayment('out')],
  ['expense deleted', [Perm.expensesWrite], (d) => d.finalizer.deleteInvoice('expense')],
  ['transfer', [Perm.cashbankTransfer], (d) => d.finalizer.saveTransfer(transfer, { id: 'moved' })],
  [
    'transfer edited',
    [Perm.cashbankTransfer],
    (d) => d.finalizer.amendTransfer('moved', { ...transfer, amountMinor: 1n }),
  ],
  ['bank adjusted', [Perm.cashbankAdjust], (d) => d.finalizer.saveTransfer({ ...transfer, kind: 'bank_adjust_add' })],
  ['bank with its opening', [Perm.cashbankBanks], bank],
  ['bank deleted', [Perm.cashbankBanks], (d) => d.banks.delete(shop.otherBankId)],
  [
    'ledger with its opening',
    [Perm.ledgerJournal],
    (d) =>
      d.accounts.save({
        ...owner,
        fields: { name: 'Van', type: 'asset' },
        opening: { side: 'dr', amountMinor: 5n, asOf: date },
      }),
  ],
  [
    'expense category',
    [Perm.expensesWrite],
    (d) => d.accounts.save({ ...owner, fields: { name: 'Tea', type: 'expense' } }),
  ],
  [
    'expense item',
    [Perm.expensesWrite],
    (d) =>
      new ExpenseItemRepository(d.db, d.hlc).save({
        ...owner,
        fields: {
          name: 'Tea',
          hsnSac: '',
          description: '',
          price: one,
          priceInclusive: false,
          taxGroupId: null,
          taxRateId: null,
          taxCode: 'none',
        },
      }),
  ],
  [
    'item',
    [Perm.itemsWrite],
    (d) => d.items.save({ ...owner, fields: { name: 'Salt' }, customFields: { field: 'x' }, categoryIds: ['spices'] }),
  ],
  ['item code', [Perm.itemsWrite], (d) => d.items.assignNextCode(companyId)],
  [
    'item picture',
    [Perm.itemsWrite],
    (d) => new ItemImageRepository(d.db, d.hlc).add({ ...owner, itemId: shop.soap, image: picture }),
  ],
  ['item deleted while in use', [Perm.itemsWrite], (d) => d.items.delete(shop.soap)],
  ['unit', [Perm.itemsWrite], (d) => masters(d).createUnit({ ...owner, code: 'BAG', name: 'Bags' })],
  [
    'unit conversion',
    [Perm.itemsWrite],
    (d) =>
      new UnitConversionRepository(d.db, d.hlc).ensure({
        ...owner,
        baseUnitId: 'box',
        secondaryUnitId: 'pcs',
        factor: one,
      }),
  ],
  ['category', [Perm.itemsWrite], (d) => masters(d).createCategory({ ...owner, name: 'Spices' })],
  ['opening stock', [Perm.itemsWrite], openStock('S2')],
  ['opening stock stated anew', [Perm.itemsWrite], openStock('S3')],
  ['stock adjusted', [Perm.stockAdjust], (d) => d.stock.adjustStock({ ...stock, delta: one, serialNos: ['S4'] })],
  [
    'stock moved',
    [Perm.stockAdjust],
    (d) =>
      d.finalizer.saveStockTransfer(
        {
          ...owner,
          date,
          fromGodownId: shop.godownId,
          toGodownId: shop.otherGodownId,
          lines: [{ itemId: shop.oil, qty: one }],
        },
        { id: 'goods', confirmShort: true },
      ),
  ],
  ['stock moved back', [Perm.stockAdjust], (d) => d.finalizer.deleteStockTransfer('goods')],
  [
    'godown',
    [Perm.branchesManage],
    (d) =>
      new CompanyRepository(d.db, d.hlc).createBranch({ ...owner, ...firm, addressText: '', godownType: 'godown' }),
  ],
  ['party with its opening', [Perm.partiesWrite], party(null, 5n)],
  ['opening of a party', [Perm.partiesWrite], party(partyId, 5n)],
  ['opening of a party stated anew', [Perm.partiesWrite], party(partyId, 7n)],
  ['party deleted', [Perm.partiesWrite], (d) => d.parties.delete(shop.otherCustomer)],
  ['party group', [Perm.partiesWrite], (d) => d.parties.createGroup({ ...owner, name: 'Town' })],
  [
    'points adjusted',
    [Perm.loyaltyAdjust],
    (d) =>
      new LoyaltyRepository(d.db, d.hlc).adjust({ ...owner, partyId, pointsC: 5n, date, expiresOn: null, note: 'x' }),
  ],
  ['setting', [Perm.settingsManage], (d) => d.settings.set({ ...owner, key: 'sale.round_off', value: true })],
  [
    'question about low stock turned off',
    billing,
    (d) => d.settings.set({ ...owner, key: 'item.low_stock_dialog', value: false }),
  ],
  [
    'lock',
    [Perm.settingsManage, Perm.periodsLock],
    (d) => d.settings.set({ ...owner, key: 'tax.lock_before', value: '2020-01-01' }),
  ],
  [
    'prefix',
    [Perm.settingsManage],
    (d) => documents(d).addDocPrefix({ ...owner, firmId, docType: 'sale', prefix: 'INV', select: true }),
  ],
  ['terms', [Perm.settingsManage], (d) => documents(d).saveDocTerm({ ...owner, title: 'T', body: 'B', appliesTo: [] })],
  [
    'custom field',
    [Perm.settingsManage],
    (d) => masters(d).createCustomField({ ...owner, entity: 'item', key: 'k', label: 'K', type: 'text' }),
  ],
  [
    'tax rate',
    [Perm.settingsManage],
    (d) => new TaxRepository(d.db, d.hlc).createRate({ ...owner, name: 'R', component: 'cess', percent: one }),
  ],
  [
    'tax group',
    [Perm.settingsManage],
    (d) => new TaxRepository(d.db, d.hlc).createGroup({ ...owner, name: 'G', rateIds: ['igst-18'] }),
  ],
  [
    'logo',
    [Perm.settingsManage],
    (d) => printing(d).saveAsset({ ...owner, kind: 'logo', data: 'x', width: 1, height: 1 }),
  ],
  [
    'firm with its series',
    [Perm.companyManage],
    (d) => new FirmRepository(d.db, d.hlc).createFirm({ orgId, companyId, ...firm }),
  ],
  [
    'word for the assistant',
    [Perm.assistantUse],
    (d) => assistant(d).recordPick({ kind: 'party', phrase: 'r', phraseFolded: 'r', targetId: partyId }),
  ],
  ['habit', [Perm.assistantUse], (d) => assistant(d).bumpHabit({ kind: 'report', key: 'sales' })],
];
