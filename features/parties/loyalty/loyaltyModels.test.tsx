/*
 * Runs the loyalty hooks against a test shop with real repositories, so a test can act on a hook
 * and then read what was stored. Each `open…` helper opens the shop, mounts one hook and waits
 * until its data is there, since the hooks refuse or show placeholders before that. Failures are
 * made by mocking a single repository method or breaking the reads of a table. Steps that depend
 * on an earlier state change sit in separate `act` calls, because `current` is replaced on each
 * render.
 */
import { focusManager } from '@tanstack/react-query';
import { act, waitFor } from '@testing-library/react';
import { describe, expect, test, vi } from 'vitest';
import { shop } from '@/data/testing/company';
import { Loyalty } from '@/domain/parties/loyalty';
import { openPartiesShop, shownMessage } from '../testing';
import { type LoyaltyAdjustValues, useLoyaltyAdjust } from './useLoyaltyAdjust';
import { useLoyaltyPage } from './useLoyaltyPage';
import { useLoyaltySettings } from './useLoyaltySettings';
import { useLoyaltySetup } from './useLoyaltySetup';

const on = { 'loyalty.enabled': true };
const failure = 'Something went wrong. Try again.';

describe('the setup', () => {
  // Waits for `ready`, because a save is refused until the stored rules are loaded. `stored` reads
  // through the repository and not the hook, so it shows what was really written.
  async function openSetup(...changes: Parameters<typeof openPartiesShop>) {
    const books = await openPartiesShop(...changes);
    const onDone = vi.fn();
    const setup = books.use(() => useLoyaltySetup({ onDone }));
    await waitFor(() => expect(setup.current.ready).toBe(true));
    const stored = async (key: string) => (await books.repos.settings.read(books.companyId))[key];
    return { ...books, setup, onDone, stored };
  }

  test('shows the errors of a step once it was tried, and returns to the step that has one', async () => {
    const { setup, stored } = await openSetup();
    act(() => setup.current.set('earnAmount', ''));
    act(() => setup.current.set('maxPct', '101'));
    // `maxPct` belongs to step 2, which was not tried yet, so its error stays hidden although 101
    // is already out of range.
    expect(await act(async () => setup.current.next())).toBe(false);
    expect([setup.current.error('earnAmount'), setup.current.error('maxPct')]).toEqual([
      'loyalty_amountRequired',
      null,
    ]);
    act(() => setup.current.set('earnAmount', '30'));
    act(() => void setup.current.next());
    // Breaks a field of step 1 while step 2 is shown. The save checks both steps, so it must go
    // back to step 1 and also reveal the error of `maxPct`.
    act(() => setup.current.set('minEarn', 'x'));
    expect(await act(() => setup.current.save())).toEqual({ ok: false, message: 'err_checkFields' });
    expect([setup.current.step, setup.current.error('maxPct')]).toEqual([1, 'loyalty_pctRange']);
    expect(await stored('loyalty.enabled')).toBe(false);
  });

  test('asks before it changes the rules of an active programme, and can be repeated after a failure', async () => {
    const { setup, onDone, stored, repos } = await openSetup({}, on);
    act(() => setup.current.set('earnAmount', '30'));
    // Null means that nothing was saved or refused yet: the question is open, and the stored
    // amount is still 10,000 paise, or ₹100 per point.
    expect(await act(() => setup.current.save())).toBeNull();
    expect([setup.current.confirm.open, await stored('loyalty.earn_amount_per_point')]).toEqual([true, 10_000]);
    // Rejects only the first write, so the second `yes` reaches the real repository and stores ₹30
    // as 3000 paise.
    vi.spyOn(repos.settings, 'setMany').mockRejectedValueOnce(new Error('disk full'));
    await act(() => setup.current.confirm.yes());
    expect([setup.current.failed, shownMessage(), onDone.mock.calls]).toEqual(['err_unknown', failure, []]);
    await act(() => setup.current.confirm.yes());
    expect([await stored('loyalty.earn_amount_per_point'), shownMessage()]).toEqual([3000, 'Loyalty rules saved']);
    expect(onDone).toHaveBeenCalledOnce();
  });

  test('writes only the rules that the user changed, not those that another device has changed since', async () => {
    const { setup, stored, set } = await openSetup({}, on);
    // Changes the expiry after the form has loaded its values. A save that wrote the whole form
    // would put the old expiry back over the 90.
    await set({ 'loyalty.expiry_days': 90 });
    act(() => setup.current.set('earnAmount', '30'));
    await act(() => setup.current.save());
    await act(() => setup.current.confirm.yes());
    expect([await stored('loyalty.earn_amount_per_point'), await stored('loyalty.expiry_days')]).toEqual([3000, 90]);
  });

  test('writes nothing without the right, or if the stored rules could not be read', async () => {
    const biller = await openSetup({ role: 'biller' });
    expect(await act(() => biller.setup.current.save())).toEqual({ ok: false, message: 'loyalty_noPermission' });

    // `openSetup` can't be used here: it waits for `ready`, which stays false when the read fails.
    // The reads are broken before the hook mounts, so that its first read already fails.
    const books = await openPartiesShop();
    books.breakReads('company_settings');
    const setup = books.use(() => useLoyaltySetup({ onDone: vi.fn() }));
    await waitFor(() => expect(setup.current.read.error).toBeTruthy());
    expect([setup.current.ready, (await act(() => setup.current.save()))?.ok]).toEqual([false, false]);
  });
});

test('switching the programme off keeps its rules; if the write fails, the question stays open', async () => {
  const { use, repos, companyId } = await openPartiesShop({}, { ...on, 'loyalty.expiry_days': 30 });
  const model = use(useLoyaltySettings);
  act(() => model.current.turnOff.ask());
  // Only the first write fails. The question must stay open so that the same `confirm` can be
  // pressed again.
  vi.spyOn(repos.settings, 'set').mockRejectedValueOnce(new Error('disk full'));
  await act(() => model.current.turnOff.confirm());
  expect([model.current.turnOff.open, shownMessage()]).toEqual([true, failure]);
  await act(() => model.current.turnOff.confirm());
  expect(model.current.turnOff.open).toBe(false);
  expect(await repos.settings.read(companyId)).toMatchObject({ 'loyalty.enabled': false, 'loyalty.expiry_days': 30 });
});

describe('an adjustment', () => {
  async function openAdjust(role?: string) {
    const books = await openPartiesShop({ role }, { ...on, 'loyalty.expiry_days': 30 });
    const model = books.use(useLoyaltyAdjust);
    // `openFor` comes first because it resets the form and lets another adjustment be saved.
    // Without it, a second submit would be refused as already saved.
    async function submit(typed: Partial<LoyaltyAdjustValues>) {
      act(() => model.current.openFor({ id: shop.customer, name: 'Asha' }));
      await waitFor(() => expect(model.current.read.isLoading).toBe(false));
      const values = Object.entries({ points: '10', note: 'Diwali', date: '2024-01-31', ...typed });
      for (const [field, value] of values) act(() => model.current.set(field as keyof LoyaltyAdjustValues, value));
      return act(() => model.current.submit());
    }
    // Sorted by `hlc`, so that the rows can be compared in the order in which they were written.
    const ledger = async () =>
      (await books.rows('SELECT points_c, expires_at FROM loyalty_ledger ORDER BY hlc')).map(Object.values);
    return { ...books, model, submit, ledger };
  }

  test('has an expiry date if it adds points, and can remove more points than there are', async () => {
    const { submit, ledger } = await openAdjust();
    // 30 days after 31 January 2024 is 1 March, as that February has 29 days. The second submit
    // takes 15.5 points from a balance of 10. The hook passes an expiry date for both, so the null
    // of the reduction is set when the entry is stored.
    await submit({});
    await submit({ direction: 'reduce', points: '15.5' });
    expect(await ledger()).toEqual([
      [1000, '2024-03-01'],
      [-1550, null],
    ]);
  });

  test('is dated today, even if the page was opened yesterday', async () => {
    // Only `Date` is faked, because `waitFor` needs real timers. Months count from 0: this is 31
    // March at 21:00, and the later time is 1 April at 09:00.
    vi.useFakeTimers({ toFake: ['Date'], now: new Date(2025, 2, 31, 21) });
    try {
      const { model } = await openAdjust();
      vi.setSystemTime(new Date(2025, 3, 1, 9));
      // Stands for the user coming back to the page, which makes the hook take the new day before
      // the sheet opens.
      act(() => focusManager.onFocus());
      act(() => model.current.openFor({ id: shop.customer, name: 'Asha' }));
      expect(model.current.values.date).toBe('2025-04-01');
    } finally {
      // Runs even if the expectation fails, so that later tests don't get the faked date.
      vi.useRealTimers();
    }
  });

  // An empty field has its own message, while '0' and unusable numbers share one.
  // 90071992547409.92 points are 2^53 hundredths, too large to store exactly.
  test.each([
    ['points', '', 'parties_pointsRequired'],
    ['points', '0', 'loyalty_err_points'],
    ['points', '15.555', 'loyalty_err_points'],
    ['points', '90071992547409.92', 'loyalty_err_points'],
    ['date', '2025-02-30', 'sales_err_dateInvalid'],
    ['note', '  ', 'parties_noteRequired'],
  ] as const)('refuses the %s "%s"', async (field, text, error) => {
    const { model, submit, ledger } = await openAdjust();
    // The submit must stay first in the array: errors show only after an attempt, and the ledger
    // must be read after it.
    expect([await submit({ [field]: text }), model.current.error(field), await ledger()]).toEqual([false, error, []]);
  });

  test('needs its own right, and keeps the typed values when the write fails', async () => {
    const biller = await openAdjust('biller');
    // The default values are valid, so this refusal comes from the missing right and not from a
    // field.
    expect([await biller.submit({}), await biller.ledger()]).toEqual([false, []]);
    const { model, submit, repos } = await openAdjust();
    vi.spyOn(repos.loyalty, 'adjust').mockRejectedValue(new Error('disk full'));
    expect(await submit({})).toBe(false);
    expect(model.current).toMatchObject({ open: true, failed: 'err_unknown', values: { note: 'Diwali' } });
  });
});

describe('the list of points', () => {
  async function openPage(share = vi.fn(async () => {})) {
    const books = await openPartiesShop({ platform: { print: { html: async () => {}, share } } }, on);
    const give = (partyId: string, pointsC: bigint, date: string) =>
      books.repos.loyalty.adjust({ ...books.owner, partyId, pointsC, date, expiresOn: null, note: 'Gift' });
    await give(await books.addParty({ name: 'Meena', phone: '98765 43210' }), 1550n, '2025-02-01');
    await give(shop.customer, -200n, '2025-01-01');
    const page = books.use(useLoyaltyPage);
    // `rowAt` gives null until the points are loaded, so this also waits for the calculation to
    // finish.
    await waitFor(() => expect(page.current.rowAt(1)?.available).toBe('-2'));
    return { page, give, share };
  }

  test('is calculated only when entries change, not on a keystroke or scroll', async () => {
    const { page, give } = await openPage();
    expect(page.current.cards).toMatchObject({ awarded: '15.5', activeParties: 1 });
    // The spy still calls the real method and only counts. It is set after the first calculation,
    // so that one is not included.
    const workedOut = vi.spyOn(Loyalty, 'available');
    act(() => page.current.setSearch('(98765)-4'));
    act(() => page.current.onVisible(1));
    // Waits for the search result first, otherwise the check below could pass before the list has
    // reacted.
    await waitFor(() => expect([page.current.total, page.current.rowAt(0)?.name]).toEqual([1, 'Meena']));
    expect(workedOut).not.toHaveBeenCalled();
    // Moves the customer from -2 to 1 point, so both parties are active. The entries are read
    // again and worked out once for each of the two parties, hence two calls.
    await give(shop.customer, 300n, '2025-01-02');
    await waitFor(() => expect(page.current.cards.activeParties).toBe(2));
    expect(workedOut).toHaveBeenCalledTimes(2);
    workedOut.mockRestore();
  });

  test("steps from party to party, and shares a party's points or shows an error", async () => {
    const { page, share } = await openPage();
    // Fails the test at once if the row is missing, and gives `meena` a type without null.
    const meena = page.current.rowAt(0) ?? expect.unreachable();
    act(() => page.current.transactions.open(meena.id));
    expect(page.current.transactions).toMatchObject({ prev: null, next: shop.customer });
    // The arguments are checked although sharing fails: the phone number must get its country
    // code, and the text must carry the same 15.5 points as the row.
    share.mockRejectedValue(new Error('no app'));
    await act(() => page.current.share(meena));
    expect(share).toHaveBeenCalledWith(null, {
      channel: 'whatsapp',
      title: 'Loyalty Points',
      phone: '+919876543210',
      text: 'Dear Meena, you have 15.5 loyalty points with Test shop. Use them on your next bill.',
    });
    expect(shownMessage()).toBe(failure);
  });
});
