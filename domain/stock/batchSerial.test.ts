import { describe, expect, test } from 'vitest';
import { type BatchFields, BatchSerial } from './batchSerial';
import { uuidv5 } from './uuidv5';

const { batchId, serialId, stockBy, fanOut, serialCapacity, serialCount, postings } = BatchSerial;

const plain: BatchFields = {
  companyId: 'C1',
  itemId: 'i1',
  batchNo: 'b-7',
  mrp: null,
  modelNo: '',
  size: '',
  mfgDate: null,
  expDate: null,
};
const full: BatchFields = {
  ...plain,
  batchNo: ' B-7 ',
  mrp: '12.5',
  modelNo: 'M1',
  size: 'XL',
  mfgDate: '2024-01-01',
  expDate: '2025-06-30',
};

describe('ids are the same on every device', () => {
  test.each([
    ['all fields', full, '1e1e3be6-963b-57ca-bdee-0f157b41381e'],
    ['the MRP with other blanks and zeros', { ...full, mrp: ' 12.50 ' }, '1e1e3be6-963b-57ca-bdee-0f157b41381e'],
    [
      'other letter case',
      { ...full, companyId: 'c1 ', itemId: 'I1', size: 'xl' },
      '1e1e3be6-963b-57ca-bdee-0f157b41381e',
    ],
    ['only a batch number', plain, 'cc61c496-c02d-5fcd-9e54-c10b08273bec'],
    ['blank fields count as absent', { ...plain, mrp: ' ', mfgDate: '' }, 'cc61c496-c02d-5fcd-9e54-c10b08273bec'],
  ])('batch: %s', (_, batch, id) => {
    expect(batchId(batch)).toBe(id);
  });

  test('a batch differs by each of its fields', () => {
    const others: Partial<BatchFields>[] = [
      { mrp: '0' },
      { modelNo: 'M1' },
      { size: 'M1' },
      { mfgDate: '2024-01-01' },
      { expDate: '2024-01-01' },
      { itemId: 'i2' },
    ];
    expect(new Set([plain, ...others.map((other) => ({ ...plain, ...other }))].map(batchId)).size).toBe(7);
  });

  test('serial numbers', () => {
    expect(serialId('C1', 'i1', ' AB 12\t')).toBe('1adf4c20-7325-5ea9-a6fd-dd0f28aad5cf');
    expect(serialId('c1', 'I1', 'ab 12')).toBe('1adf4c20-7325-5ea9-a6fd-dd0f28aad5cf');
    expect(serialId('C1', 'i1', 'AB  12')).not.toBe('1adf4c20-7325-5ea9-a6fd-dd0f28aad5cf');
  });

  test('ids of names with any characters', () => {
    const dns = '6BA7B8109DAD11D180B400C04FD430C8';
    expect(uuidv5(dns, 'www.example.com')).toBe('2ed6657d-e927-568b-95e1-2665a8aea6a2');
    expect(new Set(['\ud800', '\udfff', '\ufffd'].map((name) => uuidv5(dns, name))).size).toBe(3);
    expect(() => uuidv5('6ba7b810', 'x')).toThrow(new Error('not a uuid: 6ba7b810'));
  });
});

test('movements are summed by key, exactly, in order of appearance', () => {
  const moves = [
    ['b', '0.1'],
    ['a', ' 5 '],
    ['b', '0.2'],
    ['a', '-5'],
  ].map(([key = '', qtyDelta = '']) => ({ key, qtyDelta }));
  expect([...stockBy(moves)]).toEqual([
    ['b', '0.3'],
    ['a', '0'],
  ]);
});

test('a batch dialog gives lines for quantities above zero, and reports invalid ones', () => {
  const rows = [' 2 ', '', 'two', '0', '-1', '1e3'].map((qty, index) => ({ batchId: `b${index}`, qty }));
  expect(fanOut(rows)).toEqual({ lines: [{ batchId: 'b0', qty: '2' }], invalid: [2, 5] });
});

describe('serial numbers of a line', () => {
  test.each([
    ['nothing typed', ['', ''], '0'],
    ['paid and free', ['2', '1'], '3'],
    ['boxes of twelve pieces', ['2', '', '1', '12'], '24'],
    ['the same, sold by the piece', ['24', '', '12', '12'], '24'],
    ['a factor below 1 is ignored', ['2', '', '1', '0.5'], '2'],
    ['invalid factors and quantities', ['2', 'x', 'x', null], '2'],
    ['a third of a piece', ['1', '', '3'], '0.3333'],
  ] as const)('capacity: %s', (_, [qty, freeQty, unitFactor, itemFactor], room) => {
    expect(serialCapacity(qty, freeQty, unitFactor, itemFactor)).toBe(room);
  });

  test.each([
    ['one too few', ['1', '', 3], { fits: false, qty: '3' }],
    ['as many as there are', ['1.0 ', '', 1], { fits: true, qty: '1.0' }],
    ['none, nothing typed', ['', '', 0], { fits: true, qty: '0' }],
    ['free pieces hold some', ['1', '2', 5], { fits: false, qty: '3' }],
    [
      'a part of a box is rounded up, so that no piece is missing',
      ['1', '', 13, '1', '12'],
      { fits: false, qty: '1.0834' },
    ],
  ] as const)('fit: %s', (_, [qty, freeQty, count, unitFactor, itemFactor], result) => {
    expect(serialCount(qty, freeQty, count, unitFactor, itemFactor)).toEqual(result);
  });
});

describe('dates of a batch', () => {
  test.each([
    ['2024-02-10', '2024-02-29'],
    ['2023-02-10', '2023-02-28'],
    ['1900-02-01', '1900-02-28'],
    ['2000-02-01', '2000-02-29'],
    ['2024-04-15', '2024-04-30'],
    ['2024-12-01', '2024-12-31'],
  ])('a batch that expires in the month of %s can be used until %s', (date, last) => {
    expect(BatchSerial.expiresOn(date, 'mm_yy')).toBe(last);
  });

  test('a batch is not expired on its last day', () => {
    expect(BatchSerial.isExpired('2024-07-19', 'dd_mm_yy', '2024-07-19')).toBe(false);
    expect(BatchSerial.isExpired('2024-07-18', 'dd_mm_yy', '2024-07-19')).toBe(true);
    expect(BatchSerial.isExpired('2024-07-01', 'mm_yy', '2024-07-31')).toBe(false);
    expect(BatchSerial.isExpired('2024-07-01', 'mm_yy', '2024-08-01')).toBe(true);
    expect(BatchSerial.isExpired(' ', 'mm_yy', '2024-07-31')).toBe(false);
  });

  test('a date is stored with its day, or as the first of its month', () => {
    expect(BatchSerial.storedDate(' 2024-07-19 ', 'dd_mm_yy')).toBe('2024-07-19');
    expect(BatchSerial.storedDate('2024-07-19', 'mm_yy')).toBe('2024-07-01');
    expect(BatchSerial.storedDate(' ', 'mm_yy')).toBeNull();
    expect(() => BatchSerial.storedDate(' 07/2024', 'mm_yy')).toThrow('batch date must be YYYY-MM-DD:  07/2024');
    expect(() => BatchSerial.expiresOn('2024-7-1', 'mm_yy')).toThrow('expiry date must be YYYY-MM-DD: 2024-7-1');
  });
});

test('the batches that an entry can pick', () => {
  const rows = [
    { id: 'new', stock: '0', sold: false, purchased: true },
    { id: 'here', stock: ' 0.5 ', sold: false, purchased: true },
    { id: 'gone', stock: '-1', sold: true, purchased: false },
  ];
  const offered = (kind: Parameters<typeof BatchSerial.listFor>[0], showAll = false) => {
    const choice = BatchSerial.listFor(kind);
    return choice && BatchSerial.visible(choice.list, rows, showAll);
  };
  expect(offered('sale')).toEqual(['here']);
  expect(offered('sale', true)).toEqual(['new', 'here', 'gone']);
  expect(offered('credit_note')).toEqual(['gone']);
  expect(offered('debit_note')).toEqual(['new', 'here']);
  expect(offered('adjust_in')).toEqual(['new', 'here', 'gone']);
  expect(offered('expense')).toBeNull();
});

test('stock movements of document lines', () => {
  const lines = [
    { itemId: '', qty: '9' },
    { itemId: 'i1', qty: '2', freeQty: ' 1 ', batchId: 'b1', serialNos: ['AB 12'] },
    { itemId: 'i2', qty: '0', serialNos: ['X'] },
  ];
  const serial = { line: 1, itemId: 'i1', serialId: serialId('C1', 'i1', 'AB 12'), serialNo: 'AB 12', qtyDelta: -1 };
  expect(postings('C1', 'sale', lines)).toEqual({
    stock: [{ line: 1, itemId: 'i1', batchId: 'b1', qtyDelta: '-3' }],
    serials: [serial, { line: 2, itemId: 'i2', serialId: serialId('C1', 'i2', 'X'), serialNo: 'X', qtyDelta: -1 }],
  });
  expect(postings('C1', 'credit_note', lines).stock).toMatchObject([{ qtyDelta: '3' }]);
  expect(postings('C1', 'challan', lines)).toEqual({ stock: [], serials: [] });
});
