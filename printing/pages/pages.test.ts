import { describe, expect, test } from 'vitest';
import { qrSvg } from '../html/qr';
import { defaultPage, htmlThemes } from '../model/pageOptions';
import type { PrintModel, PrintTaxRow } from '../model/printModel';
import { defaultReceiptOptions, receiptThemes } from '../model/receiptOptions';
import { time12 } from '../model/time12';
import { upiPayload } from '../model/upiPayload';
import { buildReceipt } from '../receipts/buildReceipt';
import { columnsFor, sampleModel } from '../sample/sampleModel';
import { readRows, readText } from '../testing';
import { renderThermalHtml } from '../thermal/thermalPage';
import { renderHtml } from './renderHtml';
import { halfRate, taxSummary } from './taxSummary';

const sample = sampleModel();
const roll = (model: PrintModel, theme: (typeof receiptThemes)[number]) =>
  renderThermalHtml(
    model,
    { ...defaultReceiptOptions, theme, showLogo: true, showEmail: true },
    { paper: 'mm80', textSize: 'small' },
  );

test('every text and picture of a model is escaped, in every theme', () => {
  const kept = new Set(['page', 'key', 'kind', 'taxMode', 'upiPayload']);
  const pair = { label: '', value: '' };
  const full = sampleModel({
    ...{ copyLabels: [''], shipTo: sample.billTo, custom: [pair], transport: [pair] },
    productBlocks: [{ id: '', title: '', rows: [pair] }],
    company: { ...sample.company, logo: '' },
    doc: { ...sample.doc, revision: 2, cancelled: '', extra: [pair] },
    lines: sample.lines.map((line) => ({ ...line, sub: '', description: '', details: [''], free_qty: '' })),
    totals: { ...sample.totals, charges: [pair], docDiscount: '', docDiscountPct: '' },
    footer: {
      ...sample.footer,
      description: '',
      signature: { image: '', text: '' },
      receivedBy: true,
      acknowledgement: true,
    },
  });
  const spoil = (value: unknown): unknown => {
    if (typeof value === 'string') return `${value}"><script>`;
    if (typeof value !== 'object' || value === null) return value;
    if (Array.isArray(value)) return value.map(spoil);
    return Object.fromEntries(Object.entries(value).map(([key, inner]) => [key, kept.has(key) ? inner : spoil(inner)]));
  };
  const model = spoil(full) as PrintModel;
  for (const html of [
    renderHtml(model, 'gst'),
    renderHtml(model, 'modern'),
    ...receiptThemes.map((theme) => roll(model, theme)),
  ]) {
    expect(html).not.toContain('<script');
    expect(html).toContain('src="&quot;&gt;&lt;script&gt;"');
  }
});

test('an expense without a number has no empty caption for one', () => {
  const model = sampleModel({
    doc: { ...sample.doc, number: '' },
    footer: { ...sample.footer, acknowledgement: true },
  });
  const forms = [renderHtml(model, 'gst'), renderHtml(model, 'modern'), roll(model, 'theme1'), roll(model, 'theme4')];
  expect(forms.filter((html) => html.includes('Invoice No.'))).toEqual([]);
  expect(buildReceipt(model).meta?.[0]).toBe('Date: 30/09/2026');
});

test('every page and receipt prints all facts of a document', () => {
  const model = sampleModel({
    doc: {
      ...sample.doc,
      poNumber: 'PO-77',
      poDate: '12/09/2026',
      ewayBillNo: '331009876543',
      placeOfSupply: '29 — Karnataka',
      extra: [{ label: 'Supplier bill', value: 'SB-9' }],
    },
    transport: [{ label: 'Vehicle', value: 'TN 01' }],
    custom: [{ label: 'Deliver by', value: 'evening' }],
  });
  const options = { ...defaultReceiptOptions, paymentMode: true };
  const page = { paper: 'mm58', textSize: 'small' } as const;
  const papers = {
    ...Object.fromEntries(htmlThemes.map((theme) => [theme, readText(renderHtml(model, theme))])),
    ...Object.fromEntries(
      receiptThemes.map((theme) => [theme, readText(renderThermalHtml(model, { ...options, theme }, page))]),
    ),
    text: JSON.stringify(buildReceipt(model, options)),
  };
  const facts = ['INV/26-27/A-0005', '30/09/2026', '30/10/2026', 'PO-77', '12/09/2026', '331009876543', 'Karnataka'];
  for (const [paper, text] of Object.entries(papers))
    for (const fact of [...facts, 'SB-9', 'TN 01', 'evening', 'Credit']) expect(text, paper).toContain(fact);
});

describe('a page', () => {
  test('every copy has its label and the CANCELLED stamp, even without a reason', () => {
    const html = renderHtml(
      sampleModel({ copyLabels: ['ONE', 'TWO'], doc: { ...sample.doc, cancelled: '' } }),
      'modern',
    );
    expect(readText(html).match(/\w+ CANCELLED Tax Invoice/g)).toEqual([
      'ONE CANCELLED Tax Invoice',
      'TWO CANCELLED Tax Invoice',
    ]);
  });

  test.each([
    [
      ['name', 'tax_pct', 'amount'],
      ['Item', 'Tax %', 'Taxable amount', 'Total tax', 'Amount'],
      ['Total', '', '', '', '₹4,970.00'],
    ],
    [
      ['qty', 'name'],
      ['Qty', 'Item', 'Taxable amount', 'Rate %', 'Total tax'],
      ['Total', '', '', '', ''],
    ],
  ] as const)('the GST theme completes the columns %j', (keys, head, total) => {
    const rows = readRows(renderHtml(sampleModel({ columns: columnsFor(keys) }), 'gst'), 'items');
    expect([rows[0], rows.at(-1)]).toEqual([head, total]);
  });

  test('a cell holds the text of its own column, and no free goods', () => {
    const lines = [{ qty: '120', free_qty: '12', unit: 'BOX' }];
    const model = sampleModel({ lines, columns: columnsFor(['qty', 'unit']) });
    expect(readRows(renderHtml(model, 'modern'), 'items')[1]).toEqual(['120', 'BOX']);
  });

  test.each([
    [5, 2],
    [2, 0],
    [9999, 27],
  ])('at least %i rows over three lines add %i', (minRows, added) => {
    const html = renderHtml(sampleModel({ page: { ...defaultPage, minRows } }), 'modern');
    expect(html.split('class="pad"')).toHaveLength(added + 1);
  });

  test('each row of the tax summary fills only the columns of its own tax', () => {
    const none = { hsn: 'H', taxable: '100', cgst: '0', sgst: '0', igst: '0', cess: '0', total: 'T' };
    const taxRows: PrintTaxRow[] = [
      { ...none, kind: 'igst', rate: '18', igst: '18', cess: '1' },
      {
        ...none,
        kind: 'gst',
        rate: '12',
        cgst: '5',
        sgst: '7',
        cgstRate: '5',
        sgstRate: '7',
        levies: [{ label: 'Mandi tax 1%', value: '1' }],
      },
      { ...none, kind: 'exempt', rate: '0' },
      { ...none, kind: 'levy', rate: '0', levies: [{ label: 'Market fee 2%', value: '2' }] },
    ];
    const rows = (more: object) =>
      readRows(taxSummary(sampleModel({ totals: { ...sample.totals, ...more } })), 'tax').map((row) => row.join('|'));
    expect(rows({ taxMode: 'mixed', taxRows })).toEqual([
      'HSN/SAC|Taxable amount|IGST Rate|IGST|CGST Rate|CGST|SGST Rate|SGST|Exempted tax|Cess|Mandi tax 1%|Market fee 2%|Total tax',
      'H|100|18%|18||||||1|||T',
      'H|100|||5%|5|7%|7||0|1||T',
      'H|100|||||||0.00|0|||T',
      'H|100||||||||0||2|T',
    ]);
    expect(rows({ taxRows: taxRows.slice(3) })[0], 'a bill without GST has no columns for it').toBe(
      'HSN/SAC|Taxable amount|Market fee 2%|Total tax',
    );
    expect(rows({ taxMode: 'none' })).toEqual([]);
    expect(['18', '5', '0.25', '6.25', '.5'].map(halfRate)).toEqual(['9', '2.5', '0.125', '3.125', '0.25']);
  });
});

describe('a receipt page', () => {
  const model = sampleModel({
    lines: sample.lines.slice(1, 2),
    totals: { ...sample.totals, sgst: '₹0', roundOff: null, docDiscount: '₹5.00', docDiscountPct: '5' },
  });

  test.each([
    [
      'theme1',
      '1 Sambar Powder 200g 5 PCS 64.00 320.00 HSN/SAC: 0910, MRP: 70.00 Disc.(6.25%) : -20.00 Tax(5%) : 15.00 Final amount : 300.00 Total 3 BAG, 7 PCS 4,970.00',
    ],
    [
      'theme2',
      '1 Sambar Powder 200g 5 PCS 64.00 300.00 HSN/SAC: 0910, MRP: 70.00 Total 3 BAG, 7 PCS 4,970.00 Sub total : 4,970.00',
    ],
    [
      'theme3',
      '1 Sambar Powder 200g(0910) 5 PCS 70.00 64.00 320.00 Disc.(6.25%) : -20.00 Tax(5%) : 15.00 Final amount : 300.00 Qty: 3 BAG, 7 PCS 4,970.00',
    ],
    [
      'theme5',
      '1 Sambar Powder 200g(0910) 5 PCS 70.00 64.00 300.00 20.00(6.25%) 15.00(5%) 300.00 Qty: 3 BAG, 7 PCS Items: 1 4,970.00',
    ],
  ] as const)('in %s', (theme, items) => {
    const text = readText(roll(model, theme));
    expect(text).toContain(`${items} CGST : 407.00 Disc.(5%) : -5.00 Total : 5,784.00`);
    expect(text).not.toMatch(/₹|Thank you|Place of supply/);
  });

  test('prints the time in 12-hour format', () => {
    expect(['14:05', '00:30', '12:00', '24:10', '9:07:45', 'noon'].map(time12)).toEqual([
      '02:05 PM',
      '12:30 AM',
      '12:00 PM',
      '12:10 AM',
      '09:07 AM',
      'noon',
    ]);
  });
});

test('the UPI link is plain ASCII, even for a name that ends in half an emoji', () => {
  expect(upiPayload({ upiId: 'x@y', payeeName: 'é😀 \ud83d', amount: '1.00', note: '' })).toBe(
    'upi://pay?pa=x@y&pn=%C3%A9%F0%9F%98%80%20&am=1.00&cu=INR&tn=',
  );
  expect(qrSvg('a')).toMatch(/viewBox="0 0 25 25".*d="M2 2h1v1h-1z/);
  expect(qrSvg('a', { quiet: 0 })).toMatch(/viewBox="0 0 21 21".*d="M0 0h/);
});
