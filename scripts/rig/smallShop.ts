import { createRepos } from '@/core/company/repos';
import type { DocumentInput, LineInput } from '@/data/finalizer/documents/documentInput';
import type { DocType } from '@/domain/documents/documentTypes';
import { toDecimal } from '@/domain/money/decimal';
import type { OpenCompany } from '../demo/device';

const goods = {
  pen: { name: 'Pen', sku: 'PEN1', hsn: '9608', price: '100', cost: '60', gst: '18' },
  notebook: { name: 'Notebook', sku: 'NOTE1', hsn: '4820', price: '250', cost: '150', gst: '12' },
  soap: { name: 'Soap', sku: '8901234567890', hsn: '3401', price: '120', cost: '80', gst: '18' },
} as const;
type Good = keyof typeof goods;

const people = {
  asha: { name: 'Asha Stores', kind: 'customer', phone: '9876543210', gstin: '27AAPFU0939F1ZV' },
  bina: { name: 'Bina Traders', kind: 'customer', phone: '9812345678', gstin: null },
  vikas: { name: 'Vikas Agencies', kind: 'supplier', phone: '9898989898', gstin: null },
} as const;

const idOf = async ({ db }: OpenCompany, from: string, ...params: string[]) =>
  `${(await db.get(`SELECT id FROM ${from}`, params)).id}`;

/**
 * Creates three items, two customers, a supplier and the bank account "Current". Each item has a stock of 100 and a
 * price without tax.
 */
export async function fillSmallShop(company: OpenCompany) {
  const { db, hlc, deviceId, orgId, companyId, stateCode } = company;
  const repos = createRepos(db, hlc, deviceId);
  const owner = { orgId, companyId };
  const firm = await idOf(company, 'firms WHERE is_default = 1');
  const godown = await idOf(company, 'branches WHERE is_default = 1');
  const unit = await idOf(company, 'units WHERE code = ?', 'PCS');

  async function item({ name, sku, hsn, price, cost, gst }: (typeof goods)[Good]) {
    const tax = {
      tax_group_id: await idOf(company, 'tax_groups WHERE name = ?', `GST@${gst}%`),
      gst_rate: gst,
      cess_rate: '0',
    };
    const prices = { sale_price: price, price_inclusive: 0, purchase_price: cost, purchase_price_inclusive: 0 };
    const fields = {
      kind: 'goods',
      name,
      sku,
      hsn_sac: hsn,
      unit_id: unit,
      track_stock: 1,
      is_active: 1,
      ...tax,
      ...prices,
    };
    const itemId = await repos.items.save({ ...owner, fields });
    const opening = { qty: toDecimal('100'), costPerUnit: toDecimal(cost), asOf: new Date('2025-04-01T00:00:00Z') };
    await repos.stock.recordOpeningStock({ ...owner, branchId: godown, itemId, ...opening });
    return itemId;
  }
  function party(person: (typeof people)[keyof typeof people]) {
    const tax = { gst_type: person.gstin ? 'regular' : 'unregistered', state_code: stateCode, currency: 'INR' };
    const fields = { ...person, ...tax, billing_address: '{}', shipping_addresses: '[]', is_active: 1 };
    return repos.parties.save({ ...owner, fields });
  }
  const bank = {
    name: 'Current',
    bankName: 'City Bank',
    accountNo: '000111222333',
    ifsc: 'CITY0000001',
    upiId: 'shop@city',
    holderName: '',
    printDetails: false,
    printUpiQr: false,
  };
  return {
    firm,
    godown,
    pen: await item(goods.pen),
    notebook: await item(goods.notebook),
    soap: await item(goods.soap),
    asha: await party(people.asha),
    bina: await party(people.bina),
    vikas: await party(people.vikas),
    bank: await repos.banks.save({ ...owner, fields: bank, opening: { amountMinor: 0n, asOf: '2025-04-01' } }),
  };
}

export type SmallShop = Awaited<ReturnType<typeof fillSmallShop>>;

/** Functions that write documents and payments of the small shop, dated `today` unless the input has another date. */
export function counterOf(company: OpenCompany, shop: SmallShop, today: string) {
  const { orgId, companyId, stateCode, finalizer } = company;
  const place = { orgId, companyId, firmId: shop.firm, branchId: shop.godown };
  return {
    line(good: Good, qty: number, price: string = goods[good].price): LineInput {
      const { name: description, hsn: hsnSac, gst } = goods[good];
      const numbers = { qty: toDecimal(`${qty}`), unitPrice: toDecimal(price), gstRate: toDecimal(gst) };
      return { itemId: shop[good], description, hsnSac, unitCode: 'PCS', taxCode: 'gst', ...numbers };
    },
    async bill(docType: DocType, input: Pick<DocumentInput, 'lines'> & Partial<DocumentInput>) {
      const terms = { docType, docDate: today, placeOfSupply: stateCode, paymentMode: 'credit' };
      return (await finalizer.finalizeNew({ ...place, ...terms, ...input })).invoiceId;
    },
    async pay(kind: 'in' | 'out', partyId: string, amountMinor: bigint, invoiceId?: string) {
      const links = invoiceId ? [{ invoiceId, amountMinor }] : [];
      const input = { ...place, kind, partyId, payDate: today, mode: 'cash', amountMinor, links };
      return (await finalizer.finalizePayment(input)).paymentId;
    },
  };
}

/**
 * Writes a document of each type, a payment in each direction, and transfers of cash and stock. For that, it switches
 * on all types of documents and the godowns.
 */
export async function tradeOnce(company: OpenCompany, shop: SmallShop, today: string) {
  const { db, hlc, deviceId, orgId, companyId, finalizer } = company;
  const repos = createRepos(db, hlc, deviceId);
  const owner = { orgId, companyId };
  const switches = ['txn.estimate', 'txn.proforma', 'txn.orders', 'txn.challan', 'godown.enabled'];
  await repos.settings.setMany({ ...owner, values: Object.fromEntries(switches.map((key) => [key, true])) });
  const { line, bill, pay } = counterOf(company, shop, today);
  const toAsha = { partyId: shop.asha, lines: [line('pen', 2), line('notebook', 1)] };
  const fromVikas = { partyId: shop.vikas, lines: [line('soap', 10, goods.soap.cost)] };
  const sale = await bill('sale', toAsha);
  const purchase = await bill('purchase', fromVikas);
  const rent = { name: 'Rent', type: 'expense', groupCode: 'G_INDIRECT_EXPENSES' };
  const expenseAccountCode = await repos.accounts.save({ ...owner, fields: rent });
  const month = { description: 'Shop rent', qty: toDecimal('1'), unitPrice: toDecimal('150'), gstRate: toDecimal('0') };
  const backStore = await repos.company.createBranch({
    ...owner,
    name: 'Back Store',
    godownType: 'godown',
    phone: '9800000000',
    addressText: '',
    pincode: '',
    email: '',
    gstin: '',
  });
  const moved = {
    fromGodownId: shop.godown,
    toGodownId: backStore,
    lines: [{ itemId: shop.pen, qty: toDecimal('5') }],
  };
  await finalizer.saveTransfer({ ...owner, kind: 'cash_adjust_add', amountMinor: 500_000n, date: today });
  await finalizer.saveTransfer({
    ...owner,
    kind: 'cash_to_bank',
    amountMinor: 200_000n,
    date: today,
    toBankAccountId: shop.bank,
  });
  return {
    sale,
    purchase,
    estimate: await bill('estimate', toAsha),
    proforma: await bill('proforma', toAsha),
    sale_order: await bill('sale_order', toAsha),
    challan: await bill('challan', toAsha),
    credit_note: await bill('credit_note', { partyId: shop.asha, lines: [line('pen', 1)] }),
    purchase_order: await bill('purchase_order', fromVikas),
    debit_note: await bill('debit_note', { partyId: shop.vikas, lines: [line('soap', 1, goods.soap.cost)] }),
    expense: await bill('expense', { expenseAccountCode, paymentMode: 'cash', lines: [month] }),
    paymentIn: await pay('in', shop.asha, 20_000n, sale),
    paymentOut: await pay('out', shop.vikas, 50_000n, purchase),
    stockTransfer: await finalizer.saveStockTransfer({ ...owner, date: today, ...moved }),
  };
}
