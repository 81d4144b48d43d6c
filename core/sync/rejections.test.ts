// @vitest-environment happy-dom
import { act, cleanup, renderHook, waitFor } from '@testing-library/react';
import { afterEach, expect, test } from 'vitest';
import type { RejectedDocument } from '@/data/ledger/ledgerQueries';
import { customValuesOfRefused, resolveCopied } from '@/data/rejections/notices';
import { RejectionHandler } from '@/data/rejections/rejectionHandler';
import { depositInput, documentInput, line, paymentInput } from '@/data/testing/books';
import { addSetting, shop } from '@/data/testing/company';
import { toDecimal } from '@/domain/money/decimal';
import { openTestScope } from '../company/testing';
import { english } from '../messages/english';
import { createFormatter } from '../messages/formatter';
import { rejectionRow, useRejections } from './rejections';

afterEach(cleanup);

const notice: RejectedDocument = {
  id: 'n',
  companyId: shop.companyId,
  docType: 'sale',
  number: 'INV7',
  reason: 'duplicate_number',
  message: '  ',
  payload: '{}',
  rejectedAt: '2025-06-15T10:20:30.000Z',
  resolvedAt: null,
  resolution: null,
  savedBy: null,
};

test.each([
  ['sale', 'duplicate_number', 'Sale bill INV7', /^Recreate it as a draft — it gets the next/, 'Recreate or Discard'],
  ['sale', 'permission_denied', 'Sale bill INV7', /^Ask the owner/, 'Discard, or recreate'],
  ['sale', 'of_tomorrow', 'Sale bill INV7', /^Recreate it as a draft and check/, 'Recreate or Discard'],
  ['proforma', 'period_locked', 'Document INV7', /open period/, 'Recreate or Discard'],
  ['sale_edit', 'period_locked', 'Edit of Sale bill · INV7', /^This change to the bill was not/, 'Dismiss'],
  ['stock_transfer_edit', 'stock_short', 'Edit of Stock transfer · INV7', /^The stock change/, 'Dismiss'],
  ['payment_out', 'over_allocated', 'Payment-out · INV7', /^The payment-out was undone/, 'Dismiss'],
  ['payment_in_edit', 'over_allocated', 'Edit of Payment-in · INV7', /^This change to the payment-in/, 'Dismiss'],
  ['payment_in_edit', 'over_linked', 'Edit of Payment-in · INV7', /^The payment was not linked/, 'Dismiss'],
  ['bill_link_edit', 'over_linked', 'Edit of Linked bills · INV7', /^The bills were not linked/, 'Dismiss'],
  ['sale_edit', 'over_linked', 'Edit of Sale bill · INV7', /Check the entry first/, 'Dismiss'],
  ['sale', 'source_converted', 'Sale bill INV7', /^Another device already made a bill/, 'Discard, or recreate'],
  [
    'challan_edit',
    'source_converted',
    'Edit of Delivery challan · INV7',
    /^Another device already made a bill or order from this/,
    'Dismiss',
  ],
  ['sale_edit', 'source_converted', 'Edit of Sale bill · INV7', /^Two devices made a bill from the same/, 'Dismiss'],
  ['sale_edit', 'already_returned', 'Edit of Sale bill · INV7', /changed the bill or entered a return/, 'Dismiss'],
  ['sale_edit', 'changed_elsewhere', 'Edit of Sale bill · INV7', /Check the entry first/, 'Dismiss'],
  ['credit_note', 'changed_elsewhere', 'Credit note INV7', /something saved on another device/, 'Discard, or recreate'],
  ['sale', 'needs_refused', 'Sale bill INV7', /^This entry was not saved, because a party/, 'Recreate or Discard'],
  ['sale_edit', 'permission_denied', 'Edit of Sale bill · INV7', /^This entry or change was not saved. Ask/, 'Dismiss'],
  ['payment_in', 'permission_denied', 'Payment-in · INV7', /^This entry or change was not saved. Ask/, 'Dismiss'],
  ['other', 'validation_failed', 'Document · INV7', /^This change was undone/, 'Dismiss'],
  ['other', 'serial_sold', 'Document · INV7', /^Both entries are saved/, 'Dismiss'],
  ['other', 'code_taken', 'Document · INV7', /^Both items are saved/, 'Dismiss'],
  ['payment_in_edit', 'payment_not_linked', 'Payment-in · INV7', /^The payment is saved, so don't enter/, 'Dismiss'],
  ['payment_out_edit', 'bill_marked_paid', 'Payment-out · INV7', /^The payment is saved, but/, 'Dismiss'],
  ['bill_link_edit', 'bill_not_linked', 'Linked bills · INV7', /^Your new bill or return is saved/, 'Dismiss'],
  ['other', 'returned_apart', 'Document · INV7', /^Two devices changed this bill/, 'Dismiss'],
  ['party_opening', 'validation_failed', 'Opening balance · INV7', /open the party/, 'Dismiss'],
])('a refused "%s" for "%s" reads "%s"', (docType, reason, title, fix, offers) => {
  const row = rejectionRow({ ...notice, docType, reason }, createFormatter('en', english), new Map(), () => true);
  const { canRecreate, suggestDiscard, discardLabel } = row;
  const recreate = suggestDiscard ? `${discardLabel}, or recreate` : `Recreate or ${discardLabel}`;
  expect(row).toMatchObject({ title, fix: expect.stringMatching(fix), serverNote: null });
  expect(canRecreate ? recreate : discardLabel).toBe(offers);
});

async function openInbox(role = 'owner') {
  const { data, wrapper } = await openTestScope({ role });
  const { db, finalizer, hlc } = data;
  const lines = [line('soap', '1'), line('oil', '2')];
  await finalizer.finalizeNew(documentInput('purchase', { lines, notes: 'Urgent' }), { id: 'bill' });
  await db.execute("INSERT INTO custom_field_defs (id, entity, type) VALUES ('po', 'invoice', 'text')");
  await data.repos.invoices.writeCustomValues({ ...shop, invoiceId: 'bill', values: { po: 'PO 7' } });
  const handler = new RejectionHandler({ db, deviceId: shop.deviceId });
  await handler.handle({ id: 'r', document_id: 'bill', doc_type: 'purchase', reason: 'duplicate_number' });
  const { result } = renderHook(useRejections, { wrapper });
  await waitFor(() => expect(result.current.countLabel).toBe('1 needs attention'));
  const drafts = () => db.getAll("SELECT * FROM invoices WHERE status = 'draft' AND deleted_at IS NULL");
  return { db, hlc, inbox: result, drafts };
}

test('a refused bill is recreated as one draft, and its notice disappears when the copy is saved', async () => {
  const { db, hlc, inbox, drafts } = await openInbox();
  const [row = { id: '' }] = inbox.current.items;
  const first = await act(() => inbox.current.recreate(row));
  const again = await act(() => inbox.current.recreate(row));
  const [draft, ...others] = await drafts();
  expect(others).toEqual([]);
  expect(draft).toMatchObject({ doc_type: 'purchase', number: null, series_id: null, notes: 'Urgent' });
  expect(await customValuesOfRefused(db, `${draft?.id}`)).toEqual({ po: 'PO 7' });
  expect(await db.getAll('SELECT item_id FROM invoice_lines WHERE invoice_id = ?', [`${draft?.id}`])).toHaveLength(2);
  expect([first, again]).toEqual(
    Array(2).fill({ ok: true, kind: 'recreated', path: `/purchases/new?copy=${draft?.id}` }),
  );

  await resolveCopied(db, 'another', hlc);
  expect(inbox.current.items).toHaveLength(1);
  await resolveCopied(db, `${draft?.id}`, hlc);
  await waitFor(() => expect(inbox.current.items).toEqual([]));
  expect(await drafts()).toEqual([]);
  expect(await db.get('SELECT resolution FROM rejected_documents')).toEqual({ resolution: 'recreated' });
});

test('a record that must be entered again shows its party, amount and date', async () => {
  const { data, wrapper } = await openTestScope();
  const { db, finalizer, repos } = data;
  const { orgId, companyId, godownId: fromGodownId, otherGodownId: toGodownId, soap: itemId, customer } = shop;
  await addSetting(db, 'godown.enabled', true);
  await finalizer.finalizePayment(paymentInput(50_000n), { id: 'paid' });
  await finalizer.saveTransfer(depositInput(12_345_600n), { id: 'deposit' });
  await finalizer.saveStockTransfer(
    { orgId, companyId, date: '2025-06-15', fromGodownId, toGodownId, lines: [{ itemId, qty: toDecimal('4') }] },
    { id: 'moved', confirmShort: true },
  );
  const opening = { side: 'receivable', amountMinor: 900n, asOf: '2025-04-01' } as const;
  await repos.parties.save({ orgId, companyId, id: customer, fields: {}, opening });

  const handler = new RejectionHandler({ db, deviceId: shop.deviceId });
  const refuse = (doc_type: string, document_id: string, payload: object) =>
    handler.handle({
      ...{ id: doc_type, company_id: companyId, reason: 'permission_denied' },
      ...{ doc_type, document_id, payload: JSON.stringify(payload) },
    });
  const isNew = { Op: 'PUT' };
  const restated = ['reversal -10', 'opening 12'].map((move) => {
    const [source_type, qty_delta] = move.split(' ');
    return { Data: { source_type, qty_delta, item_id: itemId } };
  });
  await refuse('payment_in', 'paid', { payment: isNew });
  await refuse('cash_transfer', 'deposit', { transfer: isNew });
  await refuse('stock_transfer', 'moved', { stock_transfer: isNew });
  await refuse('stock_event', itemId, { stock: restated });
  await refuse('party_opening', customer, {});
  const { result } = renderHook(useRejections, { wrapper });
  const summaries = () => result.current.items.map(({ docType, summary }) => `${docType}: ${summary}`).sort();
  await waitFor(() =>
    expect(summaries()).toEqual([
      'Cash & bank transfer: ₹1,23,456.00 · 15 Jun 2025',
      'Opening balance: ₹9.00 · 1 Apr 2025',
      'Opening stock: Soap × 12',
      'Payment-in: Asha · ₹500.00 · 15 Jun 2025',
      'Stock transfer: Soap × 4 · 15 Jun 2025',
    ]),
  );
  const unnumbered = result.current.items.filter(({ number }) => number === null);
  expect(unnumbered.map(({ docType }) => docType).sort()).toEqual(['Cash & bank transfer', 'Stock transfer']);
});

test('discarding a notice also deletes its draft, and only one action runs at a time', async () => {
  const { db, inbox, drafts } = await openInbox();
  const [row = { id: '' }] = inbox.current.items;
  await act(async () => {
    const recreating = inbox.current.recreate(row);
    const busy = await inbox.current.confirmDiscard(row);
    expect(busy).toEqual({ ok: false, error: { message: 'err_unknown', detail: 'busy' } });
    await recreating;
  });
  expect(await drafts()).toHaveLength(1);
  await act(() => inbox.current.confirmDiscard(row));
  await waitFor(() => expect(inbox.current.items).toEqual([]));
  expect(await drafts()).toEqual([]);
  expect(await db.get('SELECT resolution FROM rejected_documents')).toEqual({ resolution: 'discarded' });
});

test('a refused document is offered as a draft only to users who may enter it', async () => {
  const { inbox } = await openInbox('biller');
  const [row = { id: '' }] = inbox.current.items;
  expect(row).toMatchObject({ canRecreate: false, fix: english.rej_fix_permission_denied });
  expect(await act(() => inbox.current.recreate(row))).toMatchObject({ error: { message: 'err_noPermission' } });
});

test('a notice that cannot be recreated reports an error and stays', async () => {
  const { db, inbox } = await openInbox();
  const before = inbox.current.items;
  await db.execute("UPDATE rejected_documents SET payload = '{}'");
  await waitFor(() => expect(inbox.current.items).not.toBe(before));
  const [row = { id: '' }] = inbox.current.items;
  const failed = await act(() => inbox.current.recreate(row));
  expect(failed).toMatchObject({ ok: false, error: { detail: 'rejected payload is not {invoice, lines}' } });
  expect(inbox.current).toMatchObject({ busyId: null, count: 1 });
});
