/*
 * Supplies one complete invoice as texts that are ready to print, so that a page can be drawn
 * without real data. The shared constants and the UPI payload are set once, when the module loads,
 * and `sampleModel` places them in a new object on each call, with the overrides spread last. The
 * lines and tax rows are the same arrays in each default model, so callers must not change them.
 * No figure is calculated here, so a change to one amount must be carried by hand to the others.
 */
import { type ColumnKey, defaultColumnKeys, numericColumns } from '../model/columns';
import { defaultPage } from '../model/pageOptions';
import { englishColumnLabels, englishLabels } from '../model/printLabels';
import type { PrintColumn, PrintLine, PrintModel, PrintTaxRow } from '../model/printModel';
import { upiPayload } from '../model/upiPayload';

const SHOP = 'Lakeside Provision Store';
const NUMBER = 'INV/26-27/A-0005';
/**
 * Serves as the state of the shop and of the buyer and as the place of supply. The receipt head
 * compares the last with the shop's state as whole texts, so the sample prints no place of supply
 * there.
 */
const STATE = '33 — Tamil Nadu';
const UPI_ID = 'lakeside@samplebank';
/**
 * Without currency sign or digit grouping, for the payment payload and `grandTotalRaw`. It must
 * match the printed total: 4,970.00 taxable + 407.00 CGST + 407.00 SGST = 5,784.00.
 */
const TOTAL = '5784.00';

/**
 * Built from the constants, not from the finished model: overriding `doc` or `totals` leaves this
 * number and amount in the payload, unless `footer` is overridden too.
 */
const payload = upiPayload({ upiId: UPI_ID, payeeName: SHOP, amount: TOTAL, note: NUMBER });

export const columnsFor = (
  keys: readonly ColumnKey[],
  labels: Readonly<Partial<Record<ColumnKey, string>>> = englishColumnLabels,
): PrintColumn[] => keys.map((key) => ({ key, label: labels[key] ?? '', numeric: numericColumns.has(key) }));

/** The batches and serial numbers of the sample's lines, in the same order. */
export const sampleItemDetails: readonly PrintLine[] = [
  {},
  { batch_no: 'N1234', model: 'A12345', expiry: '11/2027', mfg_date: '07/11/2026', size: 'Med/32' },
  { serial: 'SN1001, SN1002' },
];

/**
 * The second line shows how the figures depend on each other: 5 × 64.00 gives the gross 320.00,
 * and the discount of 20.00 (6.25%) leaves 300.00. `youSaved` adds that discount to the gap below
 * the MRP: 20.00 + 5 × (70.00 − 64.00) = 50.00.
 */
const lines: readonly PrintLine[] = [
  {
    sl: '1',
    name: 'Ponni Rice 25kg',
    hsn: '1006',
    qty: '3',
    unit: 'BAG',
    price: '1,450.00',
    discount: '',
    tax_pct: '18',
    tax_amount: '783.00',
    taxable_amount: '4,350.00',
    amount: '4,350.00',
  },
  {
    sl: '2',
    name: 'Sambar Powder 200g',
    hsn: '0910',
    qty: '5',
    unit: 'PCS',
    price: '64.00',
    mrp: '70.00',
    discount: '20.00',
    discount_pct: '6.25',
    tax_pct: '5',
    tax_amount: '15.00',
    taxable_amount: '300.00',
    amount: '300.00',
    gross: '320.00',
  },
  {
    sl: '3',
    name: 'Sunflower Oil 1L (long name that wraps on a receipt)',
    hsn: '1512',
    qty: '2',
    unit: 'PCS',
    price: '160.00',
    discount: '',
    tax_pct: '5',
    tax_amount: '16.00',
    taxable_amount: '320.00',
    amount: '320.00',
  },
];

const withinState = { kind: 'gst', igst: '0.00', cess: '0.00' } as const;
/**
 * One row per rate, so the two lines at 5% share a row: 300.00 + 320.00 = 620.00, with a tax of
 * 31.00 split into equal halves.
 */
const taxRows: readonly PrintTaxRow[] = [
  { ...withinState, hsn: '1006', rate: '18', taxable: '4,350.00', cgst: '391.50', sgst: '391.50', total: '783.00' },
  { ...withinState, hsn: '0910, 1512', rate: '5', taxable: '620.00', cgst: '15.50', sgst: '15.50', total: '31.00' },
];

/**
 * A sample bill, for the preview in the print settings. Each field in `overrides` replaces the sample's field as a
 * whole.
 */
export const sampleModel = (overrides: Partial<PrintModel> = {}): PrintModel => ({
  title: 'Tax Invoice',
  copyLabels: [],
  company: {
    name: SHOP,
    address: ['12 Market Street', 'Chennai 600001'],
    phone: '90000 12345',
    email: 'shop@lakeside.example',
    website: '',
    gstin: '33AAAAA0000A1Z9',
    state: STATE,
    logo: null,
  },
  doc: {
    number: NUMBER,
    date: '30/09/2026',
    time: '',
    dueDate: '30/10/2026',
    paymentTerm: 'Net 30',
    poNumber: '',
    poDate: '',
    ewayBillNo: '',
    placeOfSupply: STATE,
    paymentMode: 'Credit',
    revision: 1,
    cancelled: null,
  },
  billTo: {
    name: 'Hilltop Traders',
    address: ['4 Temple Road', 'Madurai 625001'],
    phone: '90000 67890',
    email: '',
    gstin: '33BBBBB0000B1Z0',
    state: STATE,
  },
  shipTo: null,
  columns: columnsFor(defaultColumnKeys),
  lines,
  totals: {
    subtotal: '₹4,970.00',
    docDiscount: null,
    taxable: '₹4,970.00',
    taxRows,
    taxMode: 'intra',
    cgst: '₹407.00',
    sgst: '₹407.00',
    igst: null,
    cess: null,
    roundOff: '₹0.00',
    grandTotal: '₹5,784.00',
    grandTotalRaw: TOTAL,
    received: '₹0.00',
    balance: '₹5,784.00',
    partyBalance: null,
    youSaved: '₹50.00',
    totalQty: '3 BAG, 7 PCS',
    amountInWords: 'Five Thousand Seven Hundred Eighty Four Rupees Only',
  },
  footer: {
    description: null,
    terms: 'Goods once sold will not be taken back.\nSubject to the jurisdiction of the courts of Chennai.',
    bank: {
      name: 'Current account',
      bankName: 'Sample Bank',
      accountNo: '12345678901',
      ifsc: 'SMPL0001234',
      holderName: SHOP,
    },
    upiId: UPI_ID,
    upiPayload: payload,
    signature: { image: null, text: 'Authorised Signatory' },
    receivedBy: false,
    deliveredBy: false,
    acknowledgement: false,
  },
  custom: [],
  transport: [],
  productBlocks: [],
  labels: englishLabels,
  page: defaultPage,
  ...overrides,
});
