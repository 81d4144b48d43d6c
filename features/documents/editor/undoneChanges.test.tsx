import { expect, test } from 'vitest';
import type { DocumentInput } from '@/data/finalizer/documents/documentInput';
import { PartyRepository } from '@/data/parties/partyRepository';
import { readQuery } from '@/data/store/readQuery';
import { line } from '@/data/testing/books';
import { addRow, shop } from '@/data/testing/company';
import { Dice } from '@/data/testing/dice';
import { toDecimal } from '@/domain/money/decimal';
import { seeded } from '@/domain/testing/seeded';
import { type Control as ControlOf, changeAndRestore } from '../../shared/editing/testing';
import type { EditorTarget } from './editorTarget';
import { snapshotEditor } from './state/editorState';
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
    gstRate: d('18'),
  },
] as const;
const money = { receivedRows: [{ mode: 'upi', amountMinor: 700n, bankAccountId: shop.otherBankId, reference: 'R1' }] };

/** Fields of the stored document, by its type. */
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

type Control = ControlOf<DocumentEditor>;

/** Number of rounds. In each round, two or three controls are changed by mistake and then restored. */
const ROUNDS = 5;

const textFields = [
  ...['billingName', 'shippingAddress', 'notes', 'docTime', 'dueDate', 'poNumber', 'poDate', 'ewayBillNo', 'phone'],
  ...['refInvoiceNumber', 'refInvoiceDate', 'supplierBillNo', 'supplierBillDate'],
] as const;

function headControls({ state, roundOffBox, summary, received }: DocumentEditor): Control[] {
  const set = (field: string) => (e: DocumentEditor, value: unknown) =>
    e.dispatch({ type: 'set', field, value } as never);
  const byPct = state.docDiscountEntry === 'pct';
  const discount = {
    pct: byPct ? state.docDiscountPct : summary?.docDiscount?.pct,
    amount: byPct ? summary?.docDiscount?.amount : state.docDiscount,
  };
  const [paid] = received.rows;
  const key = `${paid?.key}`;
  const roundOffAmount: Control = [
    'round-off amount',
    roundOffBox.value,
    (e, value) => e.roundOffBox.set(value as string),
    '0.40',
  ];
  return [
    // The form shows the box for the amount only while round-off is on.
    ...(state.roundOff ? [roundOffAmount] : []),
    ...textFields.map(
      (field): Control => [field, Reflect.get(state, field), set(field), `${Reflect.get(state, field)}7`],
    ),
    ['date', state.docDate, (e, value) => e.setDate(value), '2024-03-02'],
    ['place of supply', state.placeOfSupply, set('placeOfSupply'), '29'],
    ['godown', state.branchId, set('branchId'), shop.otherGodownId],
    ['reverse charge', state.reverseCharge, (e, value) => e.reverseCharge.set(value), !state.reverseCharge],
    ['cash or credit', state.paymentMode, (e, mode) => e.dispatch({ type: 'setMode', mode }), 'cash'],
    ['firm', state.firmId, (e, value) => e.setFirm(value), shop.otherFirmId],
    ['round off', state.roundOff, (e, on) => e.dispatch({ type: 'setRoundOff', on }), !state.roundOff],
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
    ['quantity', line.qty, (e, qty) => e.dispatch({ type: 'setQty', key, qty }), `${line.qty}7`],
    ['emptied quantity', line.qty, (e, qty) => e.dispatch({ type: 'setQty', key, qty }), ''],
    ...['unitPrice', 'freeQty', 'mrp', 'hsnSac', 'itemDescription', 'cessRate'].map(
      (field): Control => [field, Reflect.get(line, field), patch(field), `${Reflect.get(line, field)}7`],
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

type Way = readonly [docType: DocumentInput['docType'], target: Partial<EditorTarget>];

/** Stored documents, and new ones that are made from a stored one. */
const ways: Readonly<Record<string, Way>> = {
  ...Object.fromEntries(
    (Object.keys(stored) as (keyof typeof stored)[]).map((docType) => [
      `stored ${docType}`,
      [docType, { docType, id: 'stored' }],
    ]),
  ),
  'return of a sale': ['sale', { docType: 'credit_note', returnOf: 'stored' }],
  'return of a purchase': ['purchase', { docType: 'debit_note', returnOf: 'stored' }],
  'bill of an order': ['sale_order', { from: { sources: ['stored'] } }],
  'bill of an estimate': ['estimate', { from: { sources: ['stored'] } }],
  'bill of a purchase order': ['purchase_order', { docType: 'purchase', from: { sources: ['stored'] } }],
  'copy of a purchase': ['purchase', { docType: 'purchase', copyOf: 'stored' }],
  'draft of a sale': ['sale', { copyOf: 'stored', draft: 'of the copy' }],
};

async function open([docType, { draft, ...target }]: Way) {
  const counter = await openCounter({ settings });
  const { db } = counter;
  await addRow(db, 'custom_field_defs', { id: 'truck', entity: 'invoice', key: 'truck', label: 'Truck', type: 'text' });
  await db.execute("UPDATE items SET gst_rate = '18', tax_group_id = 'gst-18' WHERE id = 'syrup'");
  await counter.book('stored', docType, stored[docType] ?? { lines: goods, docDiscount: d('10') });
  const opened = await counter.open(target);
  const editor = draft ? await counter.open({ draft: snapshotEditor(opened.now().state) }) : opened;
  const parties = await Promise.all(
    [shop.customer, shop.farCustomer, shop.supplier].map((id) =>
      readQuery(db, PartyRepository.partyQuery(id), PartyRepository.mapPartyOrNull),
    ),
  );

  const items = await Promise.all(['soap', 'cup', 'syrup', 'phone', 'oil'].map(counter.item));

  /**
   * Returns the controls that are locked or missing in some documents: the payment mode, the party, the item of each
   * line, and a barcode scan. The scan is undone by removing the line with the scanned item.
   */
  function steps({ state, partyLocked, modeLockReason }: DocumentEditor): Control[] {
    const pickItem = (key: string) => (e: DocumentEditor, id: string) => {
      const item = items.find((each) => each.id === id);
      if (item) e.pickItem(key, item);
      e.batchSerial.batchDialog.cancel();
      e.batchSerial.serialDialog.cancel();
    };
    const lines = state.lines.filter(({ kind }) => kind === 'item');
    const oil = lines.findLast(({ itemId }) => itemId === shop.oil);
    const pickParty = (e: DocumentEditor, id: string) => e.pickParty(parties.find((party) => party?.id === id) ?? null);
    const scan = (e: DocumentEditor, count: unknown) =>
      count === 'one more' ? e.scanBarcode(shop.oil) : e.removeRow(`${oil?.key}`);
    const controls: (Control | false)[] = [
      !modeLockReason && [
        'paid at once',
        state.paymentMode,
        (e, mode) => e.dispatch({ type: 'setMode', mode }),
        'cash',
      ],
      !partyLocked && ['party', state.partyId, pickParty, shop.farCustomer],
      !state.refInvoiceId && docType !== 'expense' && ['scan', lines.length, scan, 'one more'],
    ];
    const picks = lines.map(({ key, itemId }, at): Control => [`item ${at + 1}`, itemId, pickItem(key), 'oil']);
    return [...controls.filter((control) => control !== false), ...(docType === 'expense' ? [] : picks)];
  }

  /** The stored rows as text, without ids and times, which differ between the shops. */
  async function rows() {
    const all = await Promise.all(tables.map((table) => db.getAll(`SELECT * FROM ${table} ORDER BY hlc, id`)));
    const withoutIds = (key: string, value: unknown) => (/^(id|hlc|.*_at|doc_time)$/.test(key) ? undefined : value);
    return JSON.stringify(all, withoutIds, 1).replace(/[0-9a-f]{8}-[0-9a-f-]{27}/g, 'new');
  }
  return { editor, rows, steps };
}

const everyLine = (e: DocumentEditor) =>
  e.state.lines.flatMap((_, at) =>
    lineControls(e, at).map(([name, ...control]): Control => [`line ${at + 1}: ${name}`, ...control]),
  );

/** Whether the user's value is in this box. The other box of a discount shows a rounded equivalent. */
function isTyped({ state }: DocumentEditor, name: string): boolean {
  if (name === 'discount' || name === 'discount in percent') {
    return (name === 'discount') === (state.docDiscountEntry === 'amount');
  }
  const [, at, box] = /^line (\d+): (discount|percent)$/.exec(name) ?? [];
  return !box || (box === 'percent') === (state.lines[Number(at) - 1]?.discountEntry === 'pct');
}

/** Whether to test this control now. The fields of a payment are tested only while the document is on credit. */
const isShown = ({ state }: DocumentEditor, name: string): boolean =>
  state.paymentMode === 'credit' || !['way of paying', 'bank', 'amount paid', 'reference'].includes(name);

/** The values and totals of a document, without fields that only matter for later changes. */
function typedValues({ state, summary, roundOffBox }: DocumentEditor) {
  const { docDiscountEntry, docDiscount, docDiscountPct, roundOffKept: _, ...values } = state;
  const lines = values.lines.map(
    ({ before: _b, typedQty: _t, stockHint: _s, unitOff: _u, freeAuto: _f, priceAuto: _p, ...line }) => line,
  );
  const given = (docDiscount || docDiscountPct) && [docDiscountEntry, docDiscount, docDiscountPct];
  return { ...values, quick: null, lines, given, summary, roundOff: roundOffBox.value };
}

test.each(Object.keys(ways))(
  '%s: what is changed and then changed back is stored as if it was never touched',
  async (name) => {
    const untouched = await open(ways[name] as Way);
    expect(untouched.editor.now().isDirty).toBe(false);
    const { editor, rows, steps } = await open(ways[name] as Way);
    const every = (e: DocumentEditor) => [...headControls(e), ...everyLine(e), ...steps(e)];
    const setControl = (control: string, value: unknown) =>
      editor.work((e) => every(e).find(([each]) => each === control)?.[2](e, value as never));
    const notRestored: string[] = [];
    for (const [control] of every(editor.now())) {
      const { state } = editor.now();
      const [, shown, , slip] = every(editor.now()).find(([each]) => each === control) as Control;
      await setControl(control, slip);
      await setControl(control, shown);
      if (!editor.now().isDirty) continue;
      notRestored.push(control);
      await editor.work((e) => e.dispatch({ type: 'restore', state }));
    }
    expect(notRestored).toEqual([]);

    const dice = new Dice(seeded(1));
    const controlsOf = (e: DocumentEditor) => every(e).filter(([each]) => isTyped(e, each) && isShown(e, each));
    for (let round = 0; round < ROUNDS; round += 1) {
      const before = typedValues(editor.now());
      const done = await changeAndRestore(dice, editor, controlsOf);
      expect(typedValues(editor.now()), done).toEqual(before);
    }
    for (const one of [untouched.editor, editor]) expect(await one.save()).toMatchObject({ ok: true });
    expect(await rows()).toEqual(await untouched.rows());
  },
);
