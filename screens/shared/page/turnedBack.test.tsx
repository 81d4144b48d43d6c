/*
 * Checks that a form stores the same data whether its controls were left alone or each was changed
 * and changed back before the save. Each form is opened and saved twice, in two newly opened
 * shops, and the rows that the save adds to the upload queue are compared as JSON. Controls are
 * addressed by a numbered label and looked up again after each event, since a change can replace
 * or remove elements.
 */
import { fireEvent, render, screen, waitFor } from '@testing-library/react';
import type { ReactElement } from 'react';
import { expect, test, vi } from 'vitest';
import { openTestScope } from '@/core/company/testing';
import { addRow } from '@/data/testing/company';
import { useLocalSearchParams } from '@/ui/testing/router';
import { CategoriesList } from '../../items/masters/CategoriesList';
import { UnitsList } from '../../items/masters/UnitsList';
import { GroupsList } from '../../parties/groups/GroupsList';
import { SettingsScreen } from '../../settings/SettingsScreen';

vi.setConfig({ testTimeout: 60_000 });

/**
 * The forms below open these entries by name: `Edit Freight` needs the charge, and `Edit Week`
 * needs the payment terms.
 */
const settings = {
  'sale.charges': '[{"name":"Freight","on":true,"sac":"9965","rate":"5"}]',
  'sale.payment_terms': '[{"name":"Week","days":7}]',
  'sale.additional_charges': true,
  'party.grouping': true,
};

async function openShop() {
  const scope = await openTestScope();
  const { db, repos, orgId, companyId } = scope.data;
  await repos.settings.setMany({ orgId, companyId, values: settings });
  await addRow(db, 'categories', { id: 'dairy', name: 'Dairy' });
  await addRow(db, 'units', { id: 'tin', code: 'TIN', name: 'Tins', decimals: 1, is_system: 0 });
  await addRow(db, 'doc_terms', { id: 'terms', title: 'Usual', body: 'No returns', applies_to: '["sale","estimate"]' });
  await addRow(db, 'tax_rates', { id: 'levy', name: 'Levy', component: 'other', percent: '1.5', is_system: 0 });
  await addRow(db, 'tax_rates', { id: 'toll', name: 'Toll', component: 'other', percent: '2', is_system: 0 });
  // Stays outside the group `both`, so the case that edits a single rate works on one that no
  // group here uses.
  await addRow(db, 'tax_rates', { id: 'fee', name: 'Fee', component: 'other', percent: '3', is_system: 0 });
  await addRow(db, 'tax_groups', { id: 'both', name: 'Both', is_system: 0, exempt: 0 });
  for (const rate of ['levy', 'toll'])
    await addRow(db, 'tax_group_members', { id: `of-${rate}`, group_id: 'both', rate_id: rate });
  return scope;
}

interface Opened {
  /** The section of the settings that lists it, or its own page. */
  readonly page: string | ReactElement;
  readonly open: string | RegExp;
  /** A field with something to store, so that the save has to write. */
  readonly typed?: string;
}

const forms: Readonly<Record<string, Opened>> = {
  unit: { page: <UnitsList canManage />, open: 'Edit', typed: 'Unit name' },
  category: { page: <CategoriesList canManage />, open: 'Rename', typed: 'Category' },
  'party group': { page: <GroupsList />, open: 'New group', typed: 'Group name' },
  charge: { page: 'charges', open: 'Edit Freight', typed: 'Name of the charge' },
  'payment terms': { page: 'paymentTerms', open: 'Edit Week', typed: 'Name' },
  'terms and conditions': { page: 'docTerms', open: 'Edit Usual', typed: 'Name' },
  'tax rate': { page: 'tax', open: 'Edit Fee', typed: 'Tax Name' },
  'tax group': { page: 'tax', open: 'Edit Both', typed: 'Group Name' },
  'own field': { page: 'customFields', open: 'New field', typed: 'Field name' },
  'columns of the page': { page: 'print', open: 'Choose columns…' },
  'columns of the receipt': { page: 'thermal', open: 'Choose columns…' },
  'names of documents': { page: 'print', open: 'Change transaction names…' },
};

const CONTROLS = 'input, textarea, [role=radio], [role=checkbox], [aria-pressed]';

/** What can be changed in the form, by name: two columns have a heading each. */
function controls() {
  // Keys are the label and a counter, in document order: two boxes labelled "Rate" become `Rate
  // #0` and `Rate #1`. Only the last dialog is searched, and without a dialog the map is empty,
  // which lets the caller wait for the form to open.
  const found = new Map<string, HTMLElement>();
  for (const control of screen.getAllByRole('dialog').at(-1)?.querySelectorAll<HTMLElement>(CONTROLS) ?? []) {
    const label = control.getAttribute('aria-label') ?? control.textContent;
    const alike = [...found.keys()].filter((name) => name.startsWith(`${label} #`)).length;
    found.set(`${label} #${alike}`, control);
  }
  return found;
}

/**
 * A missing control counts as off, and so does a text box, whose `checked` is false.
 */
const isOn = (control?: HTMLElement) =>
  control instanceof HTMLInputElement
    ? control.checked
    : [control?.getAttribute('aria-checked'), control?.getAttribute('aria-pressed')].includes('true');

function slip(name: string) {
  const control = controls().get(name);
  // Another control has taken it away, and so it cannot be touched.
  if (!control) return;
  const isText = control.matches('input:not([type=checkbox]), textarea');
  if (isText) {
    // Read before the first event, because the element shows the new text afterwards: "5" becomes
    // "51", then "5" again.
    const { value } = control as HTMLInputElement;
    fireEvent.change(control, { target: { value: `${value}1` } });
    fireEvent.change(controls().get(name) as HTMLElement, { target: { value } });
    return;
  }
  // Remembers what was on before the click, as one click can also switch off other controls.
  const on = [...controls()].filter(([, each]) => isOn(each)).map(([each]) => each);
  fireEvent.click(control);
  // Of several choices, the one that stood before is tapped again.
  const left = on.find((each) => each !== name && controls().has(each) && !isOn(controls().get(each)));
  if (left || isOn(controls().get(name)) !== on.includes(name)) {
    // With A chosen of A and B, a click on B turns A off, so A is clicked again. A checkbox has no
    // such partner and differs from its former state, so it is clicked itself. A click on the
    // choice that already stood changes nothing and needs no second one.
    fireEvent.click(controls().get(left ?? name) as HTMLElement);
  }
}

/** What the save of a form hands to the sync. */
async function written({ page, open, typed }: Opened, slips: boolean) {
  const { wrapper, data } = await openShop();
  const uploads = () => data.db.getAll('SELECT data FROM ps_crud ORDER BY id');
  // Counted after the shop is filled, so that rows queued by the setup are left out of the result.
  const before = (await uploads()).length;
  useLocalSearchParams.mockReturnValue(typeof page === 'string' ? { section: page } : {});
  const { unmount } = render(typeof page === 'string' ? <SettingsScreen /> : page, { wrapper });
  fireEvent.click(await screen.findByRole('button', { name: open }));
  await waitFor(() => expect(controls().size).toBeGreaterThan(0));
  // Comes before the slips, so that they return this field to "Another" and both runs save the
  // same text.
  if (typed) fireEvent.change(controls().get(`${typed} #0`) as HTMLElement, { target: { value: 'Another' } });
  // From the last to the first: the other way round, the ticks of a list would all have moved to its end, and stand as before.
  if (slips) for (const name of [...controls().keys()].reverse()) slip(name);
  fireEvent.click(screen.getByRole('button', { name: /^(Save|Done)$/ }));
  await waitFor(async () => expect((await uploads()).length).toBeGreaterThan(before));
  // The first queued row may not be the last one of the save, so the rows are read only after the
  // sheet has closed.
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  const rows = (await uploads()).slice(before).map((row) => JSON.parse(String(row.data)));
  unmount();
  // Ids, clock values and times differ between two runs. Returning undefined drops these keys at
  // any depth of the JSON.
  return JSON.stringify(rows, (key, value) => (/^(id|hlc|.*_at)$/.test(key) ? undefined : value), 1);
}

// Forms without `typed` must also queue something when saved untouched, or the wait for new rows
// fails.
test.each(Object.entries(forms))('%s: what is changed and changed back is stored as if untouched', async (_, form) => {
  expect(await written(form, true)).toBe(await written(form, false));
});
