import { expect, test } from 'vitest';
import type { DocumentInput } from '@/data/finalizer/documents/documentInput';
import { line } from '@/data/testing/books';
import { addRow, shop } from '@/data/testing/company';
import { toDecimal } from '@/domain/money/decimal';
import { openCounter } from './testing';
import type { DocumentEditor } from './useDocumentEditor';

const settings = {
  'item.item_wise_discount': true,
  'item.free_qty': true,
  'item.mrp': true,
  'sale.additional_charges': true,
  'sale.due_dates': true,
  'sale.po_details': true,
  'sale.charges': JSON.stringify([{ name: 'Freight', sac: '9965', rate: '18', on: true }]),
  'item_fields.batch': true,
  'item_fields.serial': true,
};

const d = toDecimal;
const taxGroupId = 'gst-18';
const goods = [
  line('soap', '3', { discount: d('10'), taxGroupId }),
  line('cup', '2', { taxGroupId, unitCode: 'BOX', discountPct: d('5'), freeQty: d('1'), mrp: d('130') }),
  line('syrup', '4', { taxGroupId, gstRate: d('18'), batch: { batchNo: 'B1', mrp: '90', expDate: '2030-01-31' } }),
  line('phone', '1', { taxGroupId, serialNos: ['SN1'] }),
  {
    kind: 'charge',
    name: 'Freight',
    description: 'Freight',
    hsnSac: '9965',
    qty: d('1'),
    unitPrice: d('50'),
    gstRate: d('5'),
  },
] as const;
const money = { receivedRows: [{ mode: 'upi', amountMinor: 700n, bankAccountId: shop.otherBankId, reference: 'R1' }] };

/** Stored documents with something in every field that their form has. */
const stored: Partial<Record<DocumentInput['docType'], Partial<DocumentInput>>> = {
  sale: { lines: goods, ...money, dueDate: '2025-07-01', poNumber: 'PO1', docDiscount: d('10'), notes: 'Soon' },
  purchase: { lines: goods, ...money, supplierBillNo: 'S1', supplierBillDate: '2025-06-01', docDiscount: d('20') },
  credit_note: { lines: goods, refInvoiceNumber: 'INV1', refInvoiceDate: '2025-06-01' },
  debit_note: { lines: goods, refInvoiceNumber: 'B7', refInvoiceDate: '2025-06-01' },
  expense: {
    lines: [{ description: 'Rent', qty: d('1'), unitPrice: d('500'), gstRate: d('18'), taxGroupId }],
    notes: 'June',
  },
};

/** A control shows a text or a state, and takes another. */
type Control = readonly [
  name: string,
  shown: unknown,
  set: (e: DocumentEditor, value: never) => unknown,
  slip: unknown,
];

const textFields = [
  ...['billingName', 'shippingAddress', 'notes', 'docTime', 'dueDate', 'poNumber', 'poDate', 'ewayBillNo', 'phone'],
  ...['refInvoiceNumber', 'refInvoiceDate', 'supplierBillNo', 'supplierBillDate'],
] as const;

function headControls({ state, roundOffBox, summary, received }: DocumentEditor): Control[] {
  const set = (field: string) => (e: DocumentEditor, value: unknown) =>
    e.dispatch({ type: 'set', field, value } as never);
  const byPct = state.docDiscountEntry === 'pct';
  const discount = { pct: summary?.docDiscount?.pct, amount: byPct ? summary?.docDiscount?.amount : state.docDiscount };
  const [paid] = received.rows;
  const key = `${paid?.key}`;
  return [
    ...textFields.map(
      (field): Control => [field, Reflect.get(state, field), set(field), `${Reflect.get(state, field)}1`],
    ),
    ['date', state.docDate, (e, value) => e.setDate(value), '2025-05-02'],
    ['place of supply', state.placeOfSupply, set('placeOfSupply'), '29'],
    ['godown', state.branchId, set('branchId'), shop.otherGodownId],
    ['reverse charge', state.reverseCharge, (e, value) => e.reverseCharge.set(value), !state.reverseCharge],
    ['cash or credit', state.paymentMode, (e, mode) => e.dispatch({ type: 'setMode', mode }), 'cash'],
    ['firm', state.firmId, (e, value) => e.setFirm(value), shop.otherFirmId],
    ['round off', state.roundOff, (e, on) => e.dispatch({ type: 'setRoundOff', on }), !state.roundOff],
    ['round-off amount', roundOffBox.value, (e, value) => e.roundOffBox.set(value), '0.40'],
    ['prices with tax', state.priceInclusive, (e, value) => e.priceMode.set(value), !state.priceInclusive],
    ['custom field', state.custom.truck, (e, value) => e.setCustom('truck', value), 'MH 13'],
    ['discount', discount.amount, (e, value) => e.setDocDiscount('amount', value), `${discount.amount}1`],
    ['discount in percent', discount.pct, (e, value) => e.setDocDiscount('pct', value), `${discount.pct}1`],
    ['way of paying', paid?.mode, (e, value) => e.received.setRowMode(key, value), 'cheque'],
    ['bank', paid?.bankAccountId, (e, value) => e.received.setRowBankAccount(key, value), shop.bankId],
    ['amount paid', paid?.amount, (e, value) => e.received.setRowAmount(key, value), '99'],
    ['reference', paid?.reference, (e, value) => e.received.setRowReference(key, value), 'R'],
  ];
}

function lineControls(editor: DocumentEditor, at: number): Control[] {
  const line = editor.state.lines[at];
  if (!line) return [];
  const { key, name } = line;
  const patch = (field: string) => (e: DocumentEditor, value: unknown) =>
    e.dispatch({ type: 'setLine', key, patch: { [field]: value } });
  const tax = (e: DocumentEditor, value: string) => e.setLineTax(key, value);
  if (line.kind === 'charge') {
    return [
      ['amount of the charge', line.unitPrice, (e, value) => e.setCharge(name, value), '-50'],
      ['SAC', line.hsnSac, (e, value) => e.setChargeSac(key, value), '99'],
    ];
  }
  const controls: Control[] = [
    ['quantity', line.qty, (e, qty) => e.dispatch({ type: 'setQty', key, qty }), `${line.qty}1`],
    ['emptied quantity', line.qty, (e, qty) => e.dispatch({ type: 'setQty', key, qty }), ''],
    ...['unitPrice', 'freeQty', 'mrp', 'hsnSac', 'itemDescription', 'cessRate'].map(
      (field): Control => [field, Reflect.get(line, field), patch(field), `${Reflect.get(line, field)}1`],
    ),
    ['discount', line.discount, (e, value) => e.dispatch({ type: 'setDiscount', key, entry: 'amount', value }), '1'],
    ['percent', line.discountPct, (e, value) => e.dispatch({ type: 'setDiscount', key, entry: 'pct', value }), '1'],
    ['tax', editor.taxValueOf(line), tax, ''],
    ['claim of the tax', line.itc, (e, value) => e.setLineItc(key, value), 'none'],
  ];
  if (line.unitChoices) {
    controls.push(['unit', line.unitCode, (e, unitCode) => e.dispatch({ type: 'setLineUnit', key, unitCode }), 'PCS']);
  }
  if (line.batch) {
    const cells = editor.batchSerial.cells(line);
    controls.push(
      ['batch', cells.batchNo, (e, value) => e.batchSerial.setCell(key, 'batchNo', value), 'B'],
      ['MRP of the batch', cells.mrp, (e, value) => e.batchSerial.setCell(key, 'mrp', value), '9'],
      ['expiry', cells.exp, (e, value) => e.batchSerial.setCell(key, 'exp', value), ''],
    );
  }
  return controls;
}

const tables = ['invoices', 'invoice_lines', 'custom_field_values', 'journal_lines', 'stock_movements'];

async function openStored(docType: DocumentInput['docType']) {
  const counter = await openCounter({ settings });
  const { db } = counter;
  await addRow(db, 'custom_field_defs', { id: 'truck', entity: 'invoice', key: 'truck', label: 'Truck', type: 'text' });
  await counter.book('stored', docType, stored[docType]);
  const editor = await counter.open({ id: 'stored', docType });
  /** Ids and times are new in every shop. */
  async function rows() {
    const all = await Promise.all(tables.map((table) => db.getAll(`SELECT * FROM ${table} ORDER BY hlc, id`)));
    const told = (key: string, value: unknown) => (/^(id|hlc|.*_at)$/.test(key) ? undefined : value);
    return JSON.stringify(all, told, 1).replace(/[0-9a-f]{8}-[0-9a-f-]{27}/g, 'new');
  }
  return { editor, rows };
}

test.each(Object.keys(stored) as (keyof typeof stored)[])(
  'a stored %s of which everything is changed and changed back is the same',
  async (docType) => {
    const untouched = await openStored(docType);
    expect(untouched.editor.now().isDirty).toBe(false);
    const { editor, rows } = await openStored(docType);
    const costly: string[] = [];
    async function slip(controls: readonly Control[], of: string) {
      for (const [name, shown, set, value] of controls) {
        const { state } = editor.now();
        await editor.work((e) => set(e, value as never));
        await editor.work((e) => set(e, shown as never));
        if (!editor.now().isDirty) continue;
        costly.push(`${of}: ${name}`);
        await editor.work((e) => e.dispatch({ type: 'restore', state }));
      }
    }
    await slip(headControls(editor.now()), 'head');
    for (const at of editor.now().state.lines.keys()) {
      await slip(lineControls(editor.now(), at), `line ${at + 1}`);
    }
    expect(costly).toEqual([]);
    for (const one of [untouched.editor, editor]) expect(await one.save()).toMatchObject({ ok: true });
    expect(await rows()).toEqual(await untouched.rows());
  },
);
