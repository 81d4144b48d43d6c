/*
 * Renders the whole payment editor on a test till with dozens of open bills, to check that it
 * stays quick and short. The first test counts how many bill cards are drawn again after a key
 * press, and that the database is not read. The second checks how many bills are listed before and
 * after asking for more. Both find the cards by their checkbox role, and wait for the expected
 * number before they act.
 */
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { shop } from '@/data/testing/company';
import { openTill } from '@/features/payments/testing';
import { TickBox } from '@/ui/sheets/MultiOptionSheet';
import { PaymentEditorScreen } from './PaymentEditorScreen';

// Spied on to count renders, since the card of each bill has one `TickBox`.
vi.mock('@/ui/sheets/MultiOptionSheet', { spy: true });

/**
 * Finds a field by its accessible label, whether it has one line or several. The cast hides a
 * missing field from the type checker, so a changed label shows up as an error where the result is
 * used.
 */
const box = (name: string) => document.querySelector(`:is(input, textarea)[aria-label="${name}"]`) as HTMLInputElement;

test('a key press runs no query, and renders only the bills whose amount it changes', { timeout: 30_000 }, async () => {
  const till = await openTill();
  for (let n = 0; n < 40; n++) await till.owe(`later-${n}`, '10');
  render(<PaymentEditorScreen target={{ id: null, partyId: shop.customer }} onClose={() => {}} />, till);
  await waitFor(() => expect(document.querySelectorAll('[role=checkbox]')).toHaveLength(42), { timeout: 20_000 });
  // Sends one more query through the database inside `act`, so that work left from the first load
  // can settle before the counting starts.
  await act(() => till.db.getAll('SELECT 1'));
  // Set only after the load, so the reads that fill the editor do not count. The spy still runs
  // the real query.
  const queries = vi.spyOn(till.db, 'getAll');

  async function cardsDrawnBy(name: string, value: string) {
    // Forgets the earlier calls but keeps the spy working, so the result counts only the cards
    // drawn by this one change.
    vi.mocked(TickBox).mockClear();
    await act(async () => fireEvent.change(box(name), { target: { value } }));
    return vi.mocked(TickBox).mock.calls.length;
  }
  // The steps build on each other. Going from no amount to 150 changes two bills, and the 0.5
  // added next changes only one of them. The description touches no bill, so no card may be drawn.
  expect(await cardsDrawnBy('Amount received', '150')).toBe(2);
  expect(await cardsDrawnBy('Amount received', '150.5')).toBe(1);
  expect(await cardsDrawnBy('Description', 'x')).toBe(0);
  expect(queries).not.toHaveBeenCalled();
});

test('of many bills, only the oldest and the one to be paid are shown at first', { timeout: 30_000 }, async () => {
  const till = await openTill();
  for (let n = 0; n < 60; n++) await till.owe(`later-${n}`, '10', { docDate: '2024-05-01' });
  await till.owe('newest', '70');
  render(<PaymentEditorScreen target={{ id: null, invoiceId: 'newest' }} onClose={() => {}} />, till);
  const cards = () => [...document.querySelectorAll('[role=checkbox]')];
  // There are 63 bills in all: 60 from the loop, `newest`, and two that the till already has. At
  // first 51 are shown, which leaves the 12 named on the button.
  await waitFor(() => expect(cards()).toHaveLength(51), { timeout: 20_000 });
  expect(box('Amount received').value).toBe('70.00');
  // Clicks the last card shown. The number must stay at 51, so a click may not make a card
  // disappear from the list.
  fireEvent.click(cards()[50] as Element);
  expect(cards()).toHaveLength(51);
  fireEvent.click(screen.getByText('Show more bills (12 left)'));
  expect(cards()).toHaveLength(63);
});
