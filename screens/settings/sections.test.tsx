import { act, fireEvent, screen, waitFor, within } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import type { CompanyData } from '@/core/company/companyContext';
import { syncStatus } from '@/core/company/testing';
import type { OpenPhoto } from '@/core/device/platform';
import { stoppableQuestions } from '@/core/preferences/stoppedQuestions';
import { constant, fakeService, memoryStore, reply } from '@/core/testing';
import { addRow } from '@/data/testing/company';
import { router } from '@/ui/testing/router';
import { field, flip, openSection, press, snackSays, type } from './testing';

const failed = 'Something went wrong. Try again.';
const twoTerms = '[{"name":"Week","days":7},{"name":"Month","days":30}]';
const isDisabled = (name: string) => screen.getByRole('button', { name }).getAttribute('aria-disabled') === 'true';

test('a custom field is saved with the choice that is still typed, needs a new name, and keeps its place after an undo', async () => {
  const { db } = await openSection('invoiceFields');
  async function add(label: string, more?: () => Promise<unknown>) {
    await press('New field');
    await type('Field name', label);
    await more?.();
    await press('Save');
  }
  await add('Vehicle');
  await screen.findByLabelText('Delete Vehicle');
  await add('Café Colour', async () => {
    fireEvent.click(screen.getByText('Choice list'));
    await type('Choices', 'Red');
    await press('Add');
    await type('Choices', 'Blue');
  });
  await screen.findByText('Choice list · Red, Blue');
  await add('vehicle ');
  await snackSays('Another field already has this name');
  await press('Cancel');
  await press('Discard');

  await press('Delete Vehicle');
  await waitFor(() => expect(screen.queryByLabelText('Delete Vehicle')).toBeNull());
  await press('Undo');
  await screen.findByLabelText('Delete Vehicle');
  expect(
    await db.getAll('SELECT entity, key, sort_order, deleted_at FROM custom_field_defs ORDER BY sort_order'),
  ).toEqual([
    { entity: 'invoice', key: 'vehicle', sort_order: 1, deleted_at: null },
    { entity: 'invoice', key: 'cafe_colour', sort_order: 2, deleted_at: null },
  ]);
});

test.each([
  ['docTerms', 'New terms & conditions', 'Name'],
  ['charges', 'New charge', 'Name of the charge'],
  ['paymentTerms', 'New payment terms', 'Name'],
  ['firms', 'Add Firm', 'Business Name'],
  ['invoiceFields', 'New field', 'Field name'],
])('a double tap on Save in %s makes one record', async (section, add, name) => {
  const { db } = await openSection(section, { settings: { 'general.multi_firm': true } });
  const uploads = () => db.getAll("SELECT data FROM ps_crud WHERE data LIKE '%Twice%'");
  await press(add);
  await type(name, 'Twice');
  if (section === 'paymentTerms') await type('Credit days', '7');
  const save = await screen.findByRole('button', { name: 'Save' });
  for (const _ of [1, 2]) fireEvent.click(save);
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  fireEvent.click(save);
  expect(await uploads()).toHaveLength(1);
});

// Not right after the test above that deletes a field: the second of two quick taps on a bin does nothing.
test('a custom field that is filled in on bills is deleted only after a question', async () => {
  const fill = async (db: CompanyData['db']) => {
    await addRow(db, 'custom_field_defs', { id: 'vehicle', entity: 'invoice', label: 'Vehicle', type: 'text' });
    for (const [id, text_value] of Object.entries({ one: 'UP32', two: 'DL1', blank: '' })) {
      const value = { id, field_id: 'vehicle', entity: 'invoice', entity_id: id, text_value };
      await addRow(db, 'custom_field_values', value);
    }
  };
  const { db } = await openSection('invoiceFields', { fill });
  const isDeleted = async () => (await db.get('SELECT deleted_at FROM custom_field_defs')).deleted_at !== null;
  await press('Delete Vehicle');
  await screen.findByText(/^2 bills have an entry in this field/);
  expect(await isDeleted()).toBe(false);
  await press('Delete');
  await waitFor(async () => expect(await isDeleted()).toBe(true));
});

test('the business section leads to the firms, where a wrong GSTIN is corrected', async () => {
  await openSection('business');
  await press('Edit Firm');
  expect(router.push).toHaveBeenLastCalledWith('/settings?section=firms');
});

test('a tap beside a sheet closes it, and asks first if something was typed', async () => {
  const { db } = await openSection('docTerms');
  const beside = async () =>
    fireEvent.click((await screen.findAllByRole('button', { name: 'New terms & conditions' })).at(-1) as Element);
  await press('New terms & conditions');
  await beside();
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());

  await press('New terms & conditions');
  await type('Name', 'Returns');
  await beside();
  await press('Keep editing');
  expect((await field('Name')).value).toBe('Returns');
  await beside();
  fireEvent.click((await screen.findAllByRole('button', { name: 'Save' })).at(-1) as Element);
  await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  expect(await db.getAll("SELECT 1 FROM ps_crud WHERE data LIKE '%Returns%'")).toHaveLength(1);
});

test('a new charge that is not shown on new bills leaves additional charges off', async () => {
  const { holds, stored } = await openSection('charges', { settings: { 'sale.additional_charges': false } });
  await press('New charge');
  await type('Name of the charge', 'Packing');
  await flip('Show this charge on new bills');
  await press('Save');
  await holds('sale.charges', '[{"name":"Packing","on":false,"sac":"","rate":"18"}]');
  expect(await stored('sale.additional_charges')).toBe(false);
});

test('an open charge is saved correctly after a sync has moved it, and refused after a sync has deleted it', async () => {
  const list = (...names: string[]) => JSON.stringify(names.map((name) => ({ name, on: true, sac: '', rate: null })));
  const { sync, stored } = await openSection('charges', { settings: { 'sale.charges': list('Packing', 'Loading') } });
  await press('Edit Loading');
  await sync({ 'sale.charges': list('Freight', 'Packing', 'Loading') });
  await screen.findByText('Freight');
  await type('Name of the charge', 'Labour');
  await press('Save');
  await screen.findByLabelText('Edit Labour');
  expect(await stored('sale.charges')).toBe(list('Freight', 'Packing', 'Labour'));

  await press('Edit Freight');
  await sync({ 'sale.charges': list('Packing') });
  await waitFor(() => expect(screen.queryByText('Labour')).toBeNull());
  await press('Save');
  await screen.findAllByText('This charge was changed or removed on another device');
  expect(await stored('sale.charges')).toBe(list('Packing'));
});

test.each([
  ['paymentTerms', () => press('Delete Net 15')],
  ['paymentTerms', () => press('Replace all with standard terms')],
  ['firms', () => flip('Multi Firm')],
  ['print', async () => fireEvent.click(await screen.findByText('GST'))],
  ['loyalty', () => flip('Enable Loyalty Points').then(() => press('Turn off'))],
])('a failed save in %s shows an error', async (section, change) => {
  const { failNextWrite } = await openSection(section, { settings: { 'loyalty.enabled': true } });
  if (section === 'loyalty') await screen.findByText('Edit Loyalty Setup');
  failNextWrite();
  await change();
  await screen.findAllByText(failed);
  for (const close of screen.queryAllByText('Close').slice(-1)) fireEvent.click(close);
});

test.each([
  ['paymentTerms', 'Own term'],
  ['charges', 'Packing'],
  ['loyalty', 'Edit Loyalty Setup'],
])('if %s cannot be read, an error is shown, not the defaults of a new company', async (section, own) => {
  const settings = {
    'sale.payment_terms': '[{"name":"Own term","days":7}]',
    'sale.charges': '[{"name":"Packing","on":true,"sac":"","rate":null}]',
    'loyalty.enabled': true,
  };
  const fill = async (db: CompanyData['db']) => vi.spyOn(db, 'getAll').mockRejectedValue(new Error('unreadable'));
  const { getAll } = await openSection(section, { settings, fill });
  const failure = within(await screen.findByRole('alert'));
  getAll.mockRestore();
  fireEvent.click(failure.getByRole('button'));
  await screen.findByText(own);
});

test.each([
  ['Not sure', { made_bills: true, skip: 50 }],
  ['No', { made_bills: false }],
])('a lost device is removed with "%s"', async (answer, body) => {
  const { fetch, sent } = fakeService({
    'POST /v1/companies/shop/numbering/devices/lost/remove': () => reply(200, { device: {}, skipped: [] }),
  });
  await openSection('devices', {
    status: constant(syncStatus({ connected: true })),
    platform: { fetch, secureStore: memoryStore({ access_token: 'a', refresh_token: 'r' }) },
    fill: (db) => addRow(db, 'numbering_devices', { id: 'row', device_id: 'lost', letter: 'B' }),
  });
  await press('Remove');
  await screen.findByText(/stays signed in and still shows your books.*“Forgot password\?”/);
  await type('Numbers to skip', '10x001');
  expect([isDisabled('Not sure'), isDisabled('No')]).toEqual([true, false]);
  await type('Numbers to skip', '50');
  await press(answer);
  await screen.findByText(/^Removed on/);
  expect(sent.at(-1)?.body).toEqual(body);
});

test('the app changes its colour without flickering, and changes it back if it could not be saved', async () => {
  const { core, holds, sync, failNextWrite } = await openSection('appearance');
  const colours: string[] = [];
  core.prefs.subscribe(({ accent }, before) => accent === before.accent || colours.push(accent));
  fireEvent.click(await screen.findByText('Vayal'));
  await holds('appearance.accent', 'vayal');
  await snackSays(/^Saved/);
  await sync({ 'appearance.accent': 'kari' });
  await waitFor(() => expect(colours).toEqual(['vayal', 'kari']));
  failNextWrite();
  fireEvent.click(screen.getByText('Manjal'));
  await snackSays(failed);
  expect(colours.slice(2)).toEqual(['manjal', 'kari']);
});

test('questions that were stopped on this device are asked again after one tap', async () => {
  const { core } = await openSection('appearance');
  await screen.findByText('Ask again');
  expect(isDisabled('Ask again')).toBe(true);
  act(() => {
    for (const hint of ['tip', ...Object.values(stoppableQuestions)]) core.prefs.getState().dismissHint(hint);
  });
  await press('Ask again');
  expect(core.prefs.getState().dismissedHints).toEqual(['tip']);
});

test('with Multi Firm off, the settings name the firm of new bills', async () => {
  await openSection('firms', { settings: { 'general.multi_firm': true } });
  await flip('Multi Firm');
  await screen.findByText(/New bills are made in the name of Test shop/);
});

test('the logo of a new firm is saved with it, but not a picture from a sheet that was closed before', async () => {
  const encode: OpenPhoto['encode'] = async (size) => ({ ...size, base64: 'iVBORw0KGgo=', contentType: 'image/png' });
  const photos = { pick: async () => [{ open: async () => ({ width: 9, height: 9, encode, close() {} }) }] };
  const { db } = await openSection('firms', { settings: { 'general.multi_firm': true }, platform: { photos } });
  async function choose(picture: string) {
    await press('Add Firm');
    const row = within(screen.getByRole('group', { name: picture }));
    fireEvent.click(row.getByText('Choose picture'));
    await row.findByText('Remove picture');
  }
  await choose('Signature');
  fireEvent.click(screen.getAllByLabelText('Add Firm', { selector: 'button' }).at(-1) as HTMLElement);
  await choose('Company logo');
  await type('Business Name', 'North');
  await press('Save');
  await snackSays('Firm added successfully');
  expect(await db.getAll('SELECT a.kind, f.name FROM company_assets a JOIN firms f ON f.id = a.firm_id')).toEqual([
    { kind: 'logo', name: 'North' },
  ]);

  fireEvent.click(await screen.findByText('North'));
  await press(/^Just this device/);
  await screen.findByText('DEFAULT · THIS DEVICE');
});

test('the print section reads settings and help texts only once, and its sheets save whole lists', async () => {
  const { getAll, stored, holds } = await openSection('print');
  await screen.findByTitle('Live preview');
  const times = (table: string) => getAll.mock.calls.filter(([sql]) => sql.includes(`FROM ${table}`)).length;
  expect([times('company_settings'), times('help_topics'), times('units')]).toEqual([1, 1, 0]);

  fireEvent.click(screen.getByText('Choose columns…'));
  expect(
    screen
      .getAllByRole<HTMLInputElement>('switch')
      .filter(({ disabled }) => disabled)
      .at(-1)
      ?.getAttribute('aria-label'),
  ).toMatch(/item/i);
  fireEvent.click(screen.getByText('Done'));
  await waitFor(() => expect(screen.queryByText('Done')).toBeNull());
  const columns: { on: boolean }[] = JSON.parse(`${await stored('print.item_columns')}`);
  expect(columns.map(({ on }) => Number(on)).join('')).toBe('1111111110000000000');

  fireEvent.click(screen.getByText('Change transaction names…'));
  for (const title of within(screen.getByRole('dialog')).getAllByRole('textbox'))
    fireEvent.change(title, { target: { value: ' ' } });
  fireEvent.click(screen.getByText('Done'));
  await holds('print.doc_titles', '{}');
});

test('a switch renders the sample page once, and typing does not render it', async () => {
  await openSection('print');
  const frame = await screen.findByTitle('Live preview');
  const drawn = vi.spyOn(frame, 'setAttribute');
  const drawings = () => drawn.mock.calls.filter(([name]) => name.toLowerCase() === 'srcdoc').length;
  await type('Website on bills', 'shop.in');
  await flip('Received by');
  await waitFor(() => expect(frame.getAttribute('srcdoc')).toContain('Received by'));
  expect(drawings()).toBe(1);
});

test("a biller can set this device's printer, and sees why a test print or a save has failed", async () => {
  const prefs = memoryStore();
  const printerTransport = ({ kind }: { kind: string }) =>
    kind === 'tcp' ? { name: 'LAN', send: async () => {} } : null;
  await openSection('thermal', { role: 'biller', platform: { prefs, printerTransport } });
  await type('Custom width', '4');
  expect((await field('Custom width')).value).toBe('4');
  await type('Custom width', '40');
  await screen.findByText(/(^| )-{40}( |$)/);
  for (const typed of ['40.5', '400']) {
    await type('Custom width', typed);
    fireEvent.blur(await field('Custom width'));
    await screen.findByText('Enter a whole number from 24 to 96');
    expect((await field('Custom width')).value).toBe(typed);
  }
  fireEvent.click(screen.getByText('USB'));
  fireEvent.click(screen.getByText(/test receipt/i));
  await screen.findByText(/^Can't print over this connection/);
  expect(JSON.parse(prefs.entries.get('garvel.printer.v1') ?? '')).toMatchObject({ kind: 'usb', customCols: 40 });

  vi.spyOn(prefs, 'set').mockRejectedValueOnce(new Error('disk full'));
  fireEvent.click(screen.getByText('Bluetooth'));
  await snackSays(failed);
});

test('after an entry is deleted, a quick second tap does not delete the next one', async () => {
  const { holds } = await openSection('paymentTerms', { settings: { 'sale.payment_terms': twoTerms } });
  await press('Delete Week');
  await waitFor(() => expect(screen.queryByText('Week')).toBeNull());
  await press('Delete Month');
  await holds('sale.payment_terms', '[{"name":"Month","days":30}]');
  screen.getByText('Month');
});
