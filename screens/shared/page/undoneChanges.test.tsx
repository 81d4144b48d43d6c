/*
 * Compares what a form stores after a plain save with what it stores when each input was first
 * changed and changed back. Both runs start from a new shop with the same data and a fake service,
 * so the results may differ only through the extra events. Writes are gathered from two places,
 * the local upload queue and the POST requests to the service, because forms can save through
 * either. Values that are new in each run are removed before the texts are compared.
 */
import { fireEvent, render, screen, waitFor } from '@testing-library/react';
import type { ReactElement } from 'react';
import { expect, test, vi } from 'vitest';
import { openTestScope } from '@/core/company/testing';
import { fakeService, memoryStore, reply } from '@/core/testing';
import { paymentInput } from '@/data/testing/books';
import { addRow } from '@/data/testing/company';
import { useLocalSearchParams } from '@/ui/testing/router';
import { ChequesScreen } from '../../cashbank/cheques/ChequesScreen';
import { CategoriesList } from '../../items/masters/CategoriesList';
import { UnitsList } from '../../items/masters/UnitsList';
import { GroupsList } from '../../parties/groups/GroupsList';
import { LoyaltySetupScreen } from '../../parties/loyalty/LoyaltySetupScreen';
import { SettingsScreen } from '../../settings/SettingsScreen';
import { UsersScreen } from '../../team/UsersScreen';

// Each test opens a shop and works through a whole form twice, and a single pass already causes
// many events and renders.
vi.setConfig({ testTimeout: 60_000 });

const settings = {
  'sale.charges': '[{"name":"Freight","on":true,"sac":"9965","rate":"5"}]',
  'sale.payment_terms': '[{"name":"Week","days":7}]',
  'sale.additional_charges': true,
  'party.grouping': true,
};

/**
 * The service's answer when a member is added. Its name and email match what the `new member` case
 * types.
 */
const ravi = {
  user_id: 'ravi',
  company_id: 'shop',
  email: 'ravi@shop.in',
  name: 'Ravi',
  role: 'biller',
  created_at: '',
};
const role = { id: 'r', name: 'Clerk', description: '', permissions: [], based_on: null, updated_at: '' };

async function openShop() {
  // Both lists start empty, so the team page opens without members or invitations from the
  // service.
  const service = fakeService({
    'GET /v1/companies/shop/members': () => reply(200, []),
    'GET /v1/companies/shop/invitations': () => reply(200, []),
    'POST /v1/companies/shop/members': () => reply(200, { member: ravi, existing_login: false }),
    'POST /v1/companies/shop/roles': () => reply(200, role),
  });
  const secureStore = memoryStore({ access_token: 'a', refresh_token: 'r' });
  const scope = await openTestScope({ platform: { fetch: service.fetch, secureStore } });
  const { db, finalizer, repos, orgId, companyId } = scope.data;
  // Gives the cheques page a cheque that can be deposited. Without it, the case would find no
  // `Deposit` button.
  await finalizer.finalizePayment(paymentInput(50_000n, { mode: 'cheque', reference: 'AB12' }));
  await repos.settings.setMany({ orgId, companyId, values: settings });
  await addRow(db, 'categories', { id: 'dairy', name: 'Dairy' });
  await addRow(db, 'units', { id: 'tin', code: 'TIN', name: 'Tins', decimals: 1, is_system: 0 });
  await addRow(db, 'doc_terms', { id: 'terms', title: 'Usual', body: 'No returns', applies_to: '["sale","estimate"]' });
  await addRow(db, 'tax_rates', { id: 'levy', name: 'Levy', component: 'other', percent: '1.5', is_system: 0 });
  await addRow(db, 'tax_rates', { id: 'toll', name: 'Toll', component: 'other', percent: '2', is_system: 0 });
  await addRow(db, 'tax_rates', { id: 'fee', name: 'Fee', component: 'other', percent: '3', is_system: 0 });
  await addRow(db, 'tax_groups', { id: 'both', name: 'Both', is_system: 0, exempt: 0 });
  // Puts two of the three rates into the group. `Fee` stays out, and is the one that the `tax
  // rate` case edits.
  for (const rate of ['levy', 'toll'])
    await addRow(db, 'tax_group_members', { id: `of-${rate}`, group_id: 'both', rate_id: rate });
  /** All changes in the upload queue, and all POST requests to the service. */
  async function written() {
    const rows = await db.getAll('SELECT data FROM ps_crud ORDER BY id');
    // Requests that only read are left out, since opening a page may send them without anything
    // being saved.
    const posted = service.sent.filter(({ call }) => call.startsWith('POST'));
    return [...rows.map((row) => JSON.parse(String(row.data))), ...posted.map(({ call, body }) => ({ call, body }))];
  }
  return { ...scope, written };
}

interface Opened {
  /** The form itself or a page that contains it. A text names a section of the settings. */
  readonly page: string | ReactElement;
  /**
   * Left out if the page is the form itself, as with the rules of the points.
   */
  readonly open?: string;
  /** The texts to type into the form, by field, so that there is something to save. */
  readonly typed?: Readonly<Record<string, string>>;
  /** The button that opens the second half of the form. */
  readonly next?: string;
}

const forms: Readonly<Record<string, Opened>> = {
  unit: { page: <UnitsList canManage />, open: 'Edit', typed: { 'Unit name': 'Another' } },
  category: { page: <CategoriesList canManage />, open: 'Rename', typed: { Category: 'Another' } },
  'party group': { page: <GroupsList />, open: 'New group', typed: { 'Group name': 'Another' } },
  charge: { page: 'charges', open: 'Edit Freight', typed: { 'Name of the charge': 'Another' } },
  'payment terms': { page: 'paymentTerms', open: 'Edit Week', typed: { Name: 'Another' } },
  'terms and conditions': { page: 'docTerms', open: 'Edit Usual', typed: { Name: 'Another' } },
  'tax rate': { page: 'tax', open: 'Edit Fee', typed: { 'Tax Name': 'Another' } },
  'tax group': { page: 'tax', open: 'Edit Both', typed: { 'Group Name': 'Another' } },
  'own field': { page: 'customFields', open: 'New field', typed: { 'Field name': 'Another' } },
  'columns of the page': { page: 'print', open: 'Choose columns…' },
  'columns of the receipt': { page: 'thermal', open: 'Choose columns…' },
  'new member': {
    page: <UsersScreen />,
    open: 'Add user',
    typed: { Name: 'Ravi', Email: 'ravi@shop.in', Password: 'a long password' },
  },
  'rules of the points': { page: <LoyaltySetupScreen onDone={() => {}} />, next: 'Proceed' },
  'cheque taken to the bank': { page: <ChequesScreen top={null} />, open: 'Deposit' },
  'names of documents': { page: 'print', open: 'Change transaction names…' },
};

/** A field that opens a list of options. */
const PICKER = 'button[id][aria-labelledby]';
const CONTROLS = `input, textarea, [role=radio], [role=checkbox], [aria-pressed], ${PICKER}`;

/** All inputs of the form by their label. The label gets a number, since several inputs may have the same label. */
function controls() {
  const found = new Map<string, HTMLElement>();
  // A form that is a page of its own has no dialog, so the whole document is searched then. The
  // last dialog wins if several are open, which is the one opened on top.
  const form = screen.queryAllByRole('dialog').at(-1) ?? document.body;
  for (const control of form.querySelectorAll<HTMLElement>(CONTROLS)) {
    const label = control.getAttribute('aria-label') ?? control.textContent;
    // Counts the earlier inputs with this label, so the first "Name" is `Name #0` and the second
    // `Name #1`. The names stay valid between renders, while the elements may not.
    const sameLabelCount = [...found.keys()].filter((name) => name.startsWith(`${label} #`)).length;
    found.set(`${label} #${sameLabelCount}`, control);
  }
  return found;
}

/**
 * An input that has gone, or has neither attribute, counts as off.
 */
const isOn = (control?: HTMLElement) =>
  control instanceof HTMLInputElement
    ? control.checked
    : [control?.getAttribute('aria-checked'), control?.getAttribute('aria-pressed')].includes('true');

function changeAndUndo(name: string) {
  const control = controls().get(name);
  // Changing another input may have hidden this one.
  if (!control) return;
  const isText = control.matches('input:not([type=checkbox]), textarea');
  if (isText) {
    // Taken before the events, since the element's own value changes with them: "1.5" becomes
    // "1.51" and then "1.5" again.
    const { value } = control as HTMLInputElement;
    fireEvent.change(control, { target: { value: `${value}1` } });
    // Looks the input up again, because the first change may have rendered a new element in its
    // place.
    fireEvent.change(controls().get(name) as HTMLElement, { target: { value } });
    return;
  }
  if (control.matches(PICKER)) {
    const { textContent: shown } = control;
    // Opens the list anew for each choice and clicks the first option that fits. If none fits, the
    // click gets no element and throws, so a list without a second option fails the test instead
    // of passing unnoticed.
    const pick = (isWanted: (text: string | null) => boolean) => {
      fireEvent.click(controls().get(name) as HTMLElement);
      const options = screen.getAllByRole('dialog').at(-1)?.querySelectorAll('button') ?? [];
      fireEvent.click([...options].find(({ textContent }) => isWanted(textContent)) as Element);
    };
    // First takes some other option, then the one whose text the field showed at the start. Empty
    // texts are skipped, as they belong to buttons without a caption.
    pick((text) => text !== '' && text !== shown);
    pick((text) => text === shown);
    return;
  }
  // The names of everything that is on before the click, to compare with the state after it.
  const checkedNames = [...controls()].filter(([, each]) => isOn(each)).map(([each]) => each);
  fireEvent.click(control);
  // Among radio buttons, a second tap does not undo the first, so the former choice is tapped again.
  const formerChoice = checkedNames.find(
    (each) => each !== name && controls().has(each) && !isOn(controls().get(each)),
  );
  // If "Cash" was chosen and "Bank" is clicked, "Cash" is now off and gets the second click. A
  // checkbox has switched no other input off, so it is clicked again itself. If the clicked radio
  // button was chosen already, nothing has changed and no click follows.
  if (formerChoice || isOn(controls().get(name)) !== checkedNames.includes(name)) {
    fireEvent.click(controls().get(formerChoice ?? name) as HTMLElement);
  }
}

/** What the form writes when saved. With `withUndoneChanges`, each input is first changed and changed back. */
async function writesOf({ page, open, typed = {}, next }: Opened, withUndoneChanges: boolean) {
  const { wrapper, written } = await openShop();
  // The setup itself may have queued rows, so only entries from this position on count as the
  // form's own.
  const before = (await written()).length;
  useLocalSearchParams.mockReturnValue(typeof page === 'string' ? { section: page } : {});
  const { unmount } = render(typeof page === 'string' ? <SettingsScreen /> : page, { wrapper });
  if (open) fireEvent.click(await screen.findByRole('button', { name: open }));
  await waitFor(() => expect(controls().size).toBeGreaterThan(0));
  for (const [field, value] of Object.entries(typed)) {
    // Done before the inputs are changed and undone, so that the undo leads back to this text and
    // not to the one from the store. Both runs then save the same value.
    fireEvent.change(controls().get(`${field} #0`) as HTMLElement, { target: { value } });
  }
  // In reverse order, to find forms that save options in the order in which they were ticked.
  const changeAndUndoAll = () => withUndoneChanges && [...controls().keys()].reverse().forEach(changeAndUndo);
  changeAndUndoAll();
  if (next) {
    fireEvent.click(screen.getByRole('button', { name: next }));
    // The second half has other inputs, so their names are collected again. Inputs that appear
    // during a pass are not visited in it, because the names are listed once at its start.
    changeAndUndoAll();
  }
  // The page may still have the button that opened the form, such as `Add user`, so the last match
  // is taken.
  fireEvent.click(screen.getAllByRole('button', { name: /^(Save|Done|Add user|Finish.*)$/ }).at(-1) as HTMLElement);
  await waitFor(async () => expect((await written()).length).toBeGreaterThan(before));
  // A save can write several entries, and the wait above ends with the first. The closed dialog
  // shows that the form is done.
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  const rows = (await written()).slice(before);
  unmount();
  // Drops ids, clock values and times by their key, at any depth, as these differ even between two
  // equal saves.
  const stored = JSON.stringify(rows, (key, value) => (/^(id|hlc|.*_at)$/.test(key) ? undefined : value), 1);
  // Ids also occur under other keys and inside texts. Eight hex digits, a hyphen and 27 more
  // characters make up the 36 of a UUID, and each becomes the same word.
  return stored.replace(/[0-9a-f]{8}-[0-9a-f-]{27}/g, 'new');
}

test.each(Object.entries(forms))(
  '%s: changes that are undone before saving do not affect what is stored',
  async (_, form) => {
    // Neither result is compared with a fixed text, so a form may change what it stores without a
    // change here, as long as both ways agree.
    expect(await writesOf(form, true)).toBe(await writesOf(form, false));
  },
);
