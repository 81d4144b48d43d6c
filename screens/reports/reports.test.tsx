/*
 * Tests the report screens as a user meets them, by pressing buttons and reading text, against a
 * test service. Most tests call `show`, which opens a desk, lets the test prepare it and renders
 * one report for May. They then steer the service through `before`, `online` and `rows`, and check
 * `asked` to see which requests were made. The last group renders the GST error screen by itself,
 * with its period taken from mocked route parameters.
 */
import { fireEvent, render, screen, waitFor, within } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { reply } from '@/core/testing';
import { may, openReportDesk } from '@/features/reports/testing';
import { useLocalSearchParams } from '@/ui/testing/router';
import { filledCells } from './content/FigureGrid';
import { GstErrorReviewScreen } from './gst/GstErrorReviewScreen';
import { ReportView } from './ReportScreen';

// With `spy`, the real functions still run and their calls are recorded. The cells are therefore
// drawn as usual, and `filledCells` can be used to count renders.
vi.mock('./content/FigureGrid', { spy: true });

/**
 * Waits for the element to appear, so a press can directly follow a step that loads or opens
 * something.
 */
const press = async (name: string | RegExp, role = 'button') =>
  fireEvent.click(await screen.findByRole(role, { name }));
/**
 * Limits a search to the open sheet. This is needed where the page behind has a button of the same
 * name, e.g. "Print". It throws if no dialog is open.
 */
const inSheet = () => within(screen.getByRole('dialog'));
const disabled = (name: string) => screen.getByRole('button', { name }).getAttribute('aria-disabled') === 'true';

/**
 * `prepare` runs before the render, so changes to the data or the service already apply to the
 * report's first load.
 */
async function show(id: string, prepare?: (desk: Awaited<ReturnType<typeof openReportDesk>>) => unknown) {
  const desk = await openReportDesk();
  await prepare?.(desk);
  render(<ReportView id={id} preset={may} />, { wrapper: desk.wrapper });
  return desk;
}

test('typing in the party search sends no request and renders no row of the report', async () => {
  const { service } = await show('sale');
  await screen.findByText('3 of 3');
  await press('All parties');
  await inSheet().findByRole('button', { name: /^Bina/ });
  // Forgets the calls made while the report and the sheet were opening, so that the count below
  // covers just the typing.
  vi.mocked(filledCells).mockClear();
  fireEvent.change(inSheet().getByRole('textbox'), { target: { value: 'ash' } });
  await waitFor(() => expect(inSheet().queryByRole('button', { name: /^Bina/ })).toBeNull());
  // The single request is the one that loaded the report. Zero calls mean that no row was drawn
  // again.
  expect([service.asked.length, vi.mocked(filledCells).mock.calls.length]).toEqual([1, 0]);
});

test('rows of the former period cannot be printed, and the buttons work again after a print has failed offline', async () => {
  const { service } = await show('sale');
  await screen.findByText('3 of 3');
  // Holds back the answer for the next period until `resolve` is called, so the state in between
  // can be examined.
  const next = Promise.withResolvers<void>();
  service.before = () => next.promise;
  await press(/^Next/);
  // The three rows of May are still on screen while June loads, and "Print" must be disabled for
  // that time.
  expect([screen.getAllByText(/^01\/05\/2026 · INV/).length, disabled('Print')]).toEqual([3, true]);
  next.resolve();
  await screen.findAllByText(/^01\/06\/2026 · INV/);

  // The service goes offline after June has loaded, so it is the print that fails and not the
  // report.
  service.online = false;
  await press('Print');
  await press('Print description');
  fireEvent.click(inSheet().getByRole('button', { name: 'Print' }));
  await screen.findByText(/exports and prints need the server/);
  await waitFor(() => expect([disabled('Print'), disabled('Excel')]).toEqual([false, false]));
  await press('Print');
  // The option was pressed once before the failed print. It is still off when the sheet opens
  // again, which shows that the sheet kept the choice while closed.
  expect(inSheet().getByRole('button', { name: 'Print description' }).getAttribute('aria-pressed')).toBe('false');
});

test('the last month of a return is never before its first one', async () => {
  const { service } = await show('gstr2');
  // July becomes the first month, and the sheet moves on to the last one. June lies before July,
  // so it becomes both ends. August then extends the end, which gives 1 June to 31 August.
  await press(/^From Month/);
  await press('Jul 2026', 'radio');
  await press('Jun 2026', 'radio');
  await press('Aug 2026', 'radio');
  await press('Apply');
  await waitFor(() => expect(service.asked.at(-1)?.params).toEqual({ from: '2026-06-01', to: '2026-08-31' }));
});

test('without a bank account, the bank statement offers to add one, not to change the period', async () => {
  const { service } = await show('bank_statement', ({ data }) => data.db.execute('DELETE FROM bank_accounts'));
  await screen.findByRole('button', { name: 'Add Bank' });
  // The empty list shows that no request was sent for a report that lacks its bank account.
  expect([service.asked, screen.queryByText(/period/), screen.queryByRole('button', { name: 'Bank account' })]).toEqual(
    [[], null, null],
  );
});

test('pressing the name of an item hides its serial numbers', async () => {
  await show('item_serial', ({ service }) => {
    // The rows get the numbers SN0, SN1 and SN2. The first two belong to "Phone", so folding that
    // item leaves SN2.
    service.rows = () => ['Phone', 'Phone', 'Radio'].map((item_name, at) => ({ item_name, serial_no: `SN${at}` }));
  });
  await screen.findByText('2 rows');
  await press('Phone, Hide rows');
  expect(screen.getAllByText(/^SN/).map(({ textContent }) => textContent)).toEqual(['SN2']);
});

test.each([
  ['offline', 'Connect to the internet to check the GST errors', 'owner', may.from],
  ['failing', 'Could not check the GST errors', 'owner', may.from],
  ['undated', 'Choose what the report needs first.', 'owner', ''],
  ['forbidden', /permission|not allowed|cannot/i, 'biller', may.from],
])('if the GST check is %s, it shows the reason and no number of errors', async (state, reason, role, from) => {
  const { service, wrapper } = await openReportDesk({ role });
  service.online = state !== 'offline';
  // This failing answer is set for every case, yet each case expects its own reason: being
  // offline, lacking a date or lacking permission must not be reported as a failed check.
  service.before = () => reply(500);
  useLocalSearchParams.mockReturnValue({ from, to: may.to, tab: 'item' });
  render(<GstErrorReviewScreen />, { wrapper });
  // Waits up to four seconds, longer than the library's default of one second.
  await screen.findAllByText(reason, {}, { timeout: 4000 });
  // A total, a "no errors" text or a save button would suggest that the check had succeeded.
  expect(screen.queryByText(/Total Errors|No errors here|Save Changes/)).toBeNull();
});
