import { expect, test } from 'vitest';
import type { ActivityEntry } from '../api/activity';
import { english } from '../messages/english';
import { createFormatter } from '../messages/formatter';
import { groupByDay } from './activityDays';
import { describeActivity } from './describeActivity';

const { t } = createFormatter('en', english);
const box = '0193A5B2-0000-7000-8000-00000000000A';
const options = { roleLabel: (role: string) => role, nameOf: (id: string) => (id === box ? 'Box' : undefined) };
const arrivedAt = new Date(2026, 5, 15, 10);

function read(action: string, after: unknown, more: Partial<ActivityEntry> = {}) {
  const entry = { id: '1', at: arrivedAt, userId: 'u', userName: 'Asha', table: '', rowId: '', before: null };
  return describeActivity({ ...entry, action, after: after as ActivityEntry['after'], ...more }, t, options);
}

const ravi = (facts: object) => ({ label: 'Ravi', facts });

test.each<[string, unknown, string, string]>([
  ['item.update', null, 'Asha changed item', 'edit neutral'],
  ['item', [1], 'Asha: item', 'edit neutral'],
  ['', {}, 'Asha:', 'edit neutral'],
  ['kite.delete.twice', { name: 7 }, 'Asha deleted record 7', 'trash danger'],
  ['report.print', {}, 'Asha: report.print', 'chart neutral'],
  ['stock.sell', { label: 'Pen', facts: { qty: -2 } }, 'Asha adjusted stock of Pen by -2', 'boxes neutral'],
  ['setting.update', { label: 'later.on' }, 'Asha changed the setting later.on', 'settings neutral'],
  ['member.remove', null, 'Asha removed a member from the company', 'users danger'],
  ['member.remove', { member: 'Ravi' }, 'Asha removed Ravi from the company', 'users danger'],
  ['member.role_change', { role: 'Biller' }, "Asha changed a member's role to Biller", 'users primary'],
  ['member.role_change', { role: 'Biller', member: 'Ravi' }, "Asha changed Ravi's role to Biller", 'users primary'],
  ['member.greet', null, 'Asha: member.greet', 'users primary'],
  ['branch.delete', { label: 'Shed' }, 'Asha deleted the branch Shed', 'building neutral'],
  ['branch.restore', { label: 'Shed' }, 'Asha restored the branch Shed', 'building neutral'],
  ['sync.other', null, "Asha's document was accepted by the server", 'receipt success'],
  ['sync.document_rejected', { reason: 'late' }, "Asha's document was rejected: late", 'alert danger'],
  ['item.photo_turn', null, 'Asha: item.photo_turn', 'image neutral'],
  ['party.opening', ravi({ amount_minor: '5' }), 'Asha set the opening balance of Ravi: ₹0.00', 'wallet neutral'],
  [
    'party.opening',
    ravi({ amount_minor: 500_000, side: 'receivable', was: { amount_minor: 2_500_000, side: 'receivable' } }),
    'Asha changed the opening balance of Ravi from ₹25,000.00 to receive to ₹5,000.00 to receive',
    'wallet neutral',
  ],
  ['ledger.create', { label: 'Loan' }, 'Asha added ledger Loan', 'plus success'],
  [
    'bank.opening',
    { label: 'HDFC', facts: { amount_minor: 500, side: 'dr' } },
    'Asha set the opening balance of HDFC: ₹5.00 Dr',
    'wallet neutral',
  ],
  ['device.remove', { label: 'B' }, 'Asha removed a billing device (bill series B)', 'settings danger'],
  ['party.loyalty_adjust', ravi({ note: 'x' }), 'Asha adjusted loyalty points of Ravi by 0: x', 'gift success'],
  ['party.loyalty_adjust', ravi({ points: -5 }), 'Asha adjusted loyalty points of Ravi by -5:', 'gift danger'],
])('the sentence for "%s" with %j', (action, after, sentence, sign) => {
  const { text, icon, tone } = read(action, after);
  expect([text, `${icon} ${tone}`]).toEqual([sentence, sign]);
});

test('the line below the sentence names the document, and whether it was cancelled or deleted', () => {
  const bill = { type: 'sale', number: 'INV-1507', amount_minor: 118_000 };
  const about = (document?: object) => read('sync.document_applied', { label: 'INV-1507', document }).about;
  expect(
    [
      bill,
      { ...bill, ended: 'deleted' },
      { type: 'payment_in', number: '7', ended: 'cancelled' },
      { type: 'kite' },
    ].map(about),
  ).toEqual([
    'Sale bill INV-1507 · ₹1,180.00',
    'Sale bill INV-1507 · ₹1,180.00 · deleted',
    'Payment-in 7 · cancelled',
    'Document',
  ]);
  expect(about()).toBeNull();
});

test('a changed setting is named with the page where it is found', () => {
  const shownText = (label: string) => {
    const { text, about } = read('setting.update', { label });
    return `${text} (${about})`;
  };
  expect(['sale.round_off_to', 'barcode.size', 'later.on'].map(shownText)).toEqual([
    'Asha changed the setting Round off to (Sale invoice)',
    'Asha changed the setting Size (Barcode settings)',
    'Asha changed the setting later.on (null)',
  ]);
});

test.each<[string, unknown, string]>([
  ['sale_price', { from: null, to: 120 }, 'Sale price blank → ₹120'],
  ['amount_minor', { from: 123456 }, 'Amount ₹1,234.56 → blank'],
  ['credit_limit_minor', { from: -0.9, to: -10000099.9 }, 'Credit limit ₹0.00 → -₹1,00,000.99'],
  ['party_group_id', { from: box.replace('A', 'b'), to: box }, 'Party group changed → Box'],
  ['track_stock', { from: true, to: false }, 'Maintain stock for this item Yes → No'],
  ['notes', { from: 'a'.repeat(60), to: 'b'.repeat(61) }, `Notes ${'a'.repeat(60)} → ${'b'.repeat(57)}…`],
  ['options', { from: '', to: ['S'] }, 'Options blank → changed'],
  ['constructor', 5, 'Constructor blank → blank'],
])('the old and new value of %s', (field, change, line) => {
  const { changes } = read('item.update', { changes: { [field]: change } });
  expect(changes.map(({ field, from, to }) => `${field} ${from} → ${to}`)).toEqual([line]);
});

test("an entry has the device's time, or else the service's, and names the user and the device", () => {
  const changedAt = new Date(2026, 5, 14, 9);
  expect(read('item.create', { occurred_at: changedAt.toISOString(), device_id: box })).toMatchObject({
    at: changedAt,
    device: '0193A5B2',
  });
  expect(read('item.create', { occurred_at: 'then', device_id: 'import:1' }, { userName: '' })).toMatchObject({
    at: arrivedAt,
    device: english.activity_fromImport,
    userName: 'Someone',
  });
});

test('entries are grouped by day, even if a late upload put others between them', () => {
  const times = [new Date(2026, 6, 1, 0, 1), new Date(2026, 5, 30, 23, 59), new Date(2026, 6, 1, 8), arrivedAt];
  const views = times.map((at, id) => read('item.create', null, { id: `${id}`, at }));
  expect(
    groupByDay(views, new Date(2026, 6, 1, 12)).map(({ key, when, items }) => [key, when, items.map(({ id }) => id)]),
  ).toEqual([
    ['2026-6-1', 'today', ['0', '2']],
    ['2026-5-30', 'yesterday', ['1']],
    ['2026-5-15', arrivedAt, ['3']],
  ]);
});
