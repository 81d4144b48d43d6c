import { act, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { Profiler, type ReactElement, useState } from 'react';
import { Linking } from 'react-native';
import { describe, expect, test, vi } from 'vitest';
import { kelvara } from '@/core/products/kelvara';
import type { ProductManifest } from '@/core/products/manifest';
import { ProductProvider } from '@/core/products/productProvider';
import { documentInput, line } from '@/data/testing/books';
import { shop } from '@/data/testing/company';
import { toDecimal } from '@/domain/money/decimal';
import { openPartiesShop, shownMessage } from '@/features/parties/testing';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { snackbar } from '@/ui/sheets/snackbar';
import { router } from '@/ui/testing/router';
import { PartyDetailScreen } from './detail/PartyDetailScreen';
import { PartyEditorScreen } from './editor/PartyEditorScreen';
import { PartyActionsSheet } from './list/PartyActionsSheet';

vi.mock('@/ui/fields/FieldWithHelp', { spy: true });

type Shop = Awaited<ReturnType<typeof openPartiesShop>>;

const show = ({ wrapper }: Shop, page: ReactElement, product: ProductManifest = kelvara) =>
  render(<ProductProvider product={product}>{page}</ProductProvider>, { wrapper });
const press = async (name: string) => fireEvent.click(await screen.findByRole('button', { name }));
const type = (name: string, value: string) =>
  fireEvent.change(screen.getByRole('textbox', { name }), { target: { value } });
const failure = 'Something went wrong. Try again.';

describe('the editor', () => {
  const editor = (id: string | null) => <PartyEditorScreen target={{ id }} onClose={vi.fn()} />;

  test('offers nothing to save for a deleted party, or without the right', async () => {
    const books = await openPartiesShop();
    await books.repos.parties.delete(shop.customer);
    show(books, editor(shop.customer));
    await screen.findByText('It may have been deleted on another device.');
    show(await openPartiesShop({ role: 'accountant' }), editor(null));
    expect(screen.queryAllByRole('textbox')).toEqual([]);
    expect(screen.queryAllByRole('button', { name: /^Save/ })).toEqual([]);
  });

  test('runs no query for a typed key, and renders once, without the other inputs', async () => {
    const books = await openPartiesShop();
    const drawn = vi.fn();
    show(
      books,
      <Profiler id="editor" onRender={drawn}>
        {editor(shop.farCustomer)}
      </Profiler>,
    );
    await screen.findByText(/^Need a field of your own/);
    await waitFor(() => expect(books.takeQueries()).toEqual([]));
    drawn.mockClear();
    vi.mocked(FieldWithHelp).mockClear();
    type('Party name', 'Kiran S');
    const fields = vi.mocked(FieldWithHelp).mock.calls.map(([{ label }]) => label);
    expect(fields).toEqual(['Party name', 'Party group', 'Status', 'State', 'Billing address']);
    expect(drawn).toHaveBeenCalledOnce();
    await act(async () => {});
    expect(books.takeQueries()).toEqual([]);
  });

  test('offers the side of an opening balance that fits the party, and shows where an amount stands', async () => {
    show(await openPartiesShop(), editor(null));
    const choose = (name: string) => fireEvent.click(screen.getByRole('radio', { name }));
    const sides = () => screen.getAllByRole('radio', { name: /^To / }).map((side) => side.textContent);
    await screen.findByRole('radio', { name: 'Both' });
    expect(sides()).toEqual(['To receive']);
    choose('Both');
    choose('To pay');
    type('Opening balance', '500');
    choose('Customer');
    expect(sides()).toEqual(['To receive', 'To pay']);
    expect(screen.getByRole('radio', { name: 'To pay', checked: true })).toBeTruthy();
    choose('To receive');
    expect(sides()).toEqual(['To receive']);
  });
});

function Menu({ of }: { readonly of: string }) {
  const [id, setId] = useState<string | null>(of);
  return <PartyActionsSheet id={id} onClose={() => setId(null)} onEdit={vi.fn()} />;
}

describe("a row's menu", () => {
  const stateOf = async ({ rows }: Shop) =>
    (await rows(`SELECT is_active, deleted_at IS NOT NULL FROM parties WHERE id = '${shop.customer}'`)).flatMap(
      Object.values,
    );

  test.each([
    ['Mark inactive', 'Asha is now inactive', [0, 0]],
    ['Delete party', 'Asha deleted', [1, 1]],
  ])('closes, and then runs "%s"', async (action, message, state) => {
    const books = await openPartiesShop();
    show(books, <Menu of={shop.customer} />);
    await press(action);
    await waitFor(() => expect(shownMessage()).toBe(message));
    expect(await stateOf(books)).toEqual(state);
  });

  test('keeps a party with a cancelled bill, and offers to mark it inactive instead', async () => {
    const books = await openPartiesShop();
    const { invoiceId } = await books.finalizer.finalizeNew(documentInput('sale'));
    await books.finalizer.cancelInvoice(invoiceId, 'Wrong party');
    show(books, <Menu of={shop.customer} />);
    await press('Delete party');
    await waitFor(() => expect(shownMessage()).toMatch(/^This party has bills/));
    act(() => snackbar.current()?.action?.onPress());
    await waitFor(async () => expect(await stateOf(books)).toEqual([0, 0]));
  });

  test('shows an error if the status could not be saved', async () => {
    const books = await openPartiesShop();
    vi.spyOn(books.repos.parties, 'setActive').mockRejectedValue(new Error('disk full'));
    show(books, <Menu of={shop.customer} />);
    await press('Mark inactive');
    await waitFor(() => expect(shownMessage()).toBe(failure));
  });
});

describe("a party's page", () => {
  const sales = () => screen.queryAllByRole('button', { name: /^Sale/ }).map((row) => row.textContent);

  test('lists, finds and orders its bills, asking each query once', async () => {
    const books = await openPartiesShop({}, { 'loyalty.enabled': true });
    const sell = async (docDate: string, unitPrice: string) => {
      const lines = [line('plain', '1', { unitPrice, gstRate: toDecimal('0') })];
      return (await books.finalizer.finalizeNew(documentInput('sale', { docDate, lines, roundOff: false }))).invoiceId;
    };
    const first = await sell('2025-06-01', '1250.50');
    await books.finalizer.cancelInvoice(await sell('2025-06-02', '100'), 'Wrong price');
    books.takeQueries();
    show(books, <PartyDetailScreen id={shop.customer} />);
    const [bill, cancelled] = [expect.stringContaining('₹1,250.50'), expect.stringMatching(/–.*Cancelled$/)];
    await waitFor(() => expect(sales()).toEqual([cancelled, bill]));
    const opening = books.takeQueries();
    expect(new Set(opening).size).toBe(opening.length);

    await press('Newest first');
    await waitFor(() => expect(sales()).toEqual([bill, cancelled]));
    await press('Oldest first');
    await screen.findByRole('button', { name: 'Newest first' });
    await waitFor(() => expect(sales()).toEqual([cancelled, bill]));
    type('Search transactions', '1,250.5');
    await waitFor(() => expect(sales()).toEqual([bill]));
    await press('Sale 1');
    expect(router.push).toHaveBeenCalledWith(`/sales/${first}`);
    type('Search transactions', 'none such');
    await press('Clear filters');
    await waitFor(() => expect(sales()).toHaveLength(2));
  });

  test('shows an error if it cannot be read or cannot call, and says if the party was deleted', async () => {
    const books = await openPartiesShop();
    const id = await books.addParty({ name: 'Meena', phone: '98765 43210' });
    const repairReads = books.breakReads('journal_lines l ON');
    show(books, <PartyDetailScreen id={id} />);
    await screen.findByText('disk I/O error');
    repairReads();
    await press('Try again');
    const dial = vi.spyOn(Linking, 'openURL').mockRejectedValue(new Error('no phone'));
    await press('Call');
    await waitFor(() => expect(shownMessage()).toBe(failure));
    expect(dial).toHaveBeenCalledWith('tel:+919876543210');
    await books.repos.parties.delete(id);
    await screen.findByText('Party not found');
  });

  test('opens a new payment for the amount owed, if the user may enter one', async () => {
    const books = await openPartiesShop();
    const debtor = await books.addParty({ name: 'Raju' }, 480_000);
    const creditor = await books.addParty({ name: 'Meena' }, -480_000);
    for (const [id, button] of [
      [debtor, 'Receive Payment'],
      [creditor, 'Make Payment'],
    ] as const) {
      const page = show(books, <PartyDetailScreen id={id} />);
      await press(button);
      page.unmount();
    }
    expect(router.push.mock.calls.flat()).toEqual([
      `/sales/payments/new?party=${debtor}`,
      `/purchases/payments/new?party=${creditor}`,
    ]);

    const onlooker = await openPartiesShop({ role: 'accountant' });
    show(onlooker, <PartyDetailScreen id={await onlooker.addParty({ name: 'Raju' }, 480_000)} />);
    await screen.findByText('To receive');
    expect(screen.queryByRole('button', { name: / Payment$/ })).toBeNull();
  });

  test("shows an edition's own tab for the party", async () => {
    const native = ({ partyId }: { partyId: string }) => `Visits of ${partyId}`;
    const edition = { ...kelvara, partyDetailTabs: [{ id: 'visits', labelId: 'more', native } as const] };
    show(await openPartiesShop(), <PartyDetailScreen id={shop.customer} />, edition);
    fireEvent.click(await screen.findByRole('radio', { name: 'More' }));
    await screen.findByText('Visits of asha');
  });
});
