import { describe, expect, test } from 'vitest';
import { type EscPosOptions, EscPosRenderer } from './escPos';
import { PrinterService } from './printerService';
import type { ReceiptModel } from './receiptModel';
import { paperColumns, type ThermalPaper, thermalContentMm } from './thermalPaper';
import { wrap } from './wrap';

const small: ReceiptModel = { header: ['AB'], lines: [], totals: [{ label: 'TOTAL', value: 'Rs 5.00', bold: true }] };
const printer = (options?: EscPosOptions) => new EscPosRenderer({ paper: 'mm58', ...options });
const sent = (receipt: ReceiptModel, options?: EscPosOptions) =>
  Buffer.from(printer(options).render(receipt)).toString('latin1');
const RULE = '-'.repeat(32);
const PULSE = '\x1bp\x00\x19\xfa';

test('the test receipt on the narrowest roll', () => {
  expect(printer().preview(PrinterService.sample()).split('\n').slice(3)).toEqual([
    RULE,
    'Invoice: INV/26-27/A-0001',
    'Date: 22-09-2026  Cashier: A',
    RULE,
    'Item       Qty    Rate    Amount',
    RULE,
    'Basmati Rice 5kg',
    '            2 1,000.00  2,000.00',
    'Sunflower    1   49.50     49.50',
    'Oil 1L   ',
    '(refined)',
    'long name',
    'wraps    ',
    RULE,
    'Taxable                 2,049.50',
    'CGST                       82.00',
    'SGST                       82.00',
    'Round off                   0.50',
    'TOTAL                Rs 2,214.00',
    RULE,
    'Thank you! Visit again.',
    '',
  ]);
});

test('all bytes of one copy, from the initialisation to the paper cut', () => {
  expect(sent(small)).toBe(
    `\x1b@\x1bt\x10\x1ba\x01\x1bE\x01\x1d!\x11AB\n\x1d!\x00\x1bE\x00\x1ba\x00${RULE}\n${RULE}\n` +
      '\x1bE\x01TOTAL                    Rs 5.00\n\x1bE\x00\n\n\n\x1dVB\x00',
  );
});

test.each<[EscPosOptions, number | undefined, number]>([
  [{}, undefined, 138],
  [{ copies: 3 }, undefined, 414],
  [{ copies: 5 }, undefined, 414],
  [{ copies: 0 }, undefined, 138],
  [{ kickDrawer: true }, undefined, 143],
  [{ cutPaper: false }, undefined, 134],
  [{ styling: false }, undefined, 120],
  [{}, 12, 145],
  [{}, -1, 135],
])('%o with %s lines fed is %i bytes', (options, extraLines, length) => {
  expect(printer(options).render({ ...small, extraLines })).toHaveLength(length);
});

test('control characters in texts never reach the printer, and a line feed only starts a new line', () => {
  const name = `Ravi${PULSE}`;
  const row = { name, qty: name, rate: name, amount: name };
  const receipt = {
    ...{ header: [name, name], title: name, meta: [name], party: [`${name}\nSons`], notes: [name], footer: [name] },
    ...{ columns: row, lines: [{ ...row, extra: [name] }], totals: [{ label: name, value: name }] },
    qr: { payload: 'upi', caption: name, fallback: name },
  };
  expect(sent(receipt, { qrSupported: false })).not.toContain('\x1bp');
  expect(printer().preview(receipt)).toContain('\nRavi p  ú\nSons\n');
});

test('a long label wraps beside its amount, and a value as wide as the roll gets a line of its own', () => {
  const totals = [
    { label: 'Amount received by cheque number 123456', value: 'Rs 1,23,456.00' },
    { label: 'Wide', value: '9'.repeat(31) },
  ];
  expect(
    printer()
      .preview({ ...small, totals })
      .split('\n')
      .slice(3, -1),
  ).toEqual(['Amount received', 'by cheque number', '123456            Rs 1,23,456.00', 'Wide', ` ${'9'.repeat(31)}`]);
});

test('the printer draws the QR code itself, or prints the UPI id if it cannot', () => {
  const receipt = { ...small, qr: { payload: 'upi://pay?pa=x', caption: 'Scan', fallback: 'UPI: x' } };
  expect(sent(receipt)).toContain(
    '\x1d(k\x04\x001A2\x00\x1d(k\x03\x001C\x06\x1d(k\x03\x001E1\x1d(k\x11\x001P0upi://pay?pa=x\x1d(k\x03\x001Q0Scan\n',
  );
  expect(sent({ ...receipt, qr: { ...receipt.qr, payload: 'x'.repeat(300) } })).toContain('\x1d(k\x2f\x011P0x');
  expect(printer().preview(receipt)).toContain('[QR] upi://pay?pa=x\nScan\n');
  expect(printer({ qrSupported: false }).preview(receipt)).toContain(`${RULE}\nUPI: x\nScan\n`);
});

test('a text with characters beyond Latin-1 throws', () => {
  expect(() => sent({ ...small, meta: ['a ₹5'] })).toThrow(
    new RangeError('Character U+20B9 at 2 is not Latin-1: "a ₹5"'),
  );
});

test.each([
  ['', ['']],
  [' ab cd ef', [' ab', 'cd ef']],
  ['abcde fghijklm  ', ['abcde', 'fghij', 'klm  ']],
])('%j wraps at 5 as %j', (text, lines) => expect(wrap(text, 5)).toEqual(lines));

test.each([
  ['mm58', 32, 48],
  ['mm104', 64, 96],
  ['other', 48, 72],
  [20, 24, 36],
  [33.9, 33, 50],
  [120, 96, 144],
])('paper %s has %i characters on %i mm', (paper, columns, mm) => {
  expect([paperColumns(paper as ThermalPaper), thermalContentMm(paper as ThermalPaper)]).toEqual([columns, mm]);
});

describe('the printer service', () => {
  test('reprints only a receipt that was sent successfully', async () => {
    const prints: Uint8Array[] = [];
    let on = false;
    const send = async (bytes: Uint8Array) => void (on ? prints.push(bytes) : await Promise.reject(new Error('off')));
    const service = new PrinterService({ renderer: printer(), transport: { send } });
    await expect(service.print(small)).rejects.toThrow('off');
    on = true;
    expect(await service.reprintLast().catch(String)).toBe('PrinterUnavailable: nothing printed yet');
    await service.print(small);
    await service.reprintLast();
    expect([prints, service.lastReceipt]).toEqual([[printer().render(small), printer().render(small)], small]);
  });
});
