import { fireEvent, render, screen, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { openTestScope } from '@/core/company/testing';
import { shop } from '@/data/testing/company';
import { router } from '@/ui/testing/router';
import { RecordGone } from '../shared/page/RecordGone';
import { RejectionsScreen } from './RejectionsScreen';

const bill = { invoice: { id: 'b', doc_type: 'sale', company_id: shop.companyId }, lines: [] };

async function openInbox({ docType, reason } = { docType: 'sale', reason: 'duplicate_number' }) {
  const { data, wrapper } = await openTestScope();
  const refuse = (id: string, docType: string, reason: string, payload: object | null) =>
    data.db.execute(
      'INSERT INTO rejected_documents (id, company_id, doc_type, number, reason, payload, rejected_at) VALUES (?, ?, ?, ?, ?, ?, ?)',
      [id, shop.companyId, docType, 'INV-7', reason, payload && JSON.stringify(payload), '2026-12-01T10:00:00.000Z'],
    );
  await refuse('n1', docType, reason, bill);
  await refuse('n2', 'payment_in', 'over_allocated', null);
  render(<RejectionsScreen />, { wrapper });
  await screen.findByText('2 need attention');
  // If two buttons have the same name, the last one is in the open sheet.
  const press = (name: string) => fireEvent.click(screen.getAllByRole('button', { name }).at(-1) as Element);
  return { press };
}

test('a refused bill is discarded only after a confirmation, a notice about a payment is dismissed at once', async () => {
  const { press } = await openInbox();
  press('Discard');
  expect(screen.getByText('Discard Sale bill INV-7?')).toBeTruthy();
  press('Cancel');
  expect(screen.getByText('2 need attention')).toBeTruthy();

  press('Dismiss');
  await screen.findByText('1 needs attention');
  press('Discard');
  press('Discard');
  await screen.findByText('All clear');
});

test.each([
  ['sale', 'duplicate_number', /tap “Recreate as draft”/],
  ['purchase', 'period_locked', /tap “Recreate as draft”/],
  ['credit_note', 'permission_denied', /first ask the owner to enter it again/],
  ['sale', 'source_converted', /no totals change/],
  ['estimate', 'duplicate_number', /no totals change/],
])('before a refused %s with the reason %s is discarded, the question says what becomes of it', async (...notice) => {
  const [docType, reason, told] = notice;
  const { press } = await openInbox({ docType, reason });
  press('Discard');
  screen.getByText(told);
});

test('a refused bill opens in the editor again and stays in the inbox until it is saved', async () => {
  const { press } = await openInbox();
  press('Recreate as draft');
  await waitFor(() => expect(router.push).toHaveBeenCalledWith(expect.stringMatching(/^\/sales\/new\?copy=.+/)));
  expect(screen.getByText('2 need attention')).toBeTruthy();
});

test.each([
  ['rejected_documents', 'All clear', <RejectionsScreen key="inbox" />],
  ['set_aside', 'All clear', <RejectionsScreen key="inbox" />],
  ['rejected_documents', 'Bill not found', <RecordGone key="bill" id="b" icon="receipt" title="Bill not found" />],
])('when %s cannot be read, the page offers "Try again" and does not say "%s"', async (table, told, page) => {
  const { data, wrapper } = await openTestScope();
  const getAll = data.db.getAll.bind(data.db);
  const reads = vi
    .spyOn(data.db, 'getAll')
    .mockImplementation(async (sql, params) =>
      sql.includes(table) ? Promise.reject(new Error('disk I/O error')) : getAll(sql, params),
    );
  render(page, { wrapper });
  await screen.findByText('disk I/O error');
  expect(screen.queryByText(told)).toBeNull();
  reads.mockRestore();
  fireEvent.click(screen.getByRole('button', { name: 'Try again' }));
  await screen.findByText(told);
});
