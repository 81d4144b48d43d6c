import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { constant, fakeService, memoryStore, reply } from '@/core/testing';
import { addRow, register, shop } from '@/data/testing/company';
import { field, flip, openSection, press, snackSays, type } from '../testing';

test('a switch moves when pressed, and moves back if the change could not be saved', async () => {
  const { holds, failNextWrite } = await openSection('party');
  const control = await field('Party groups');
  fireEvent.click(control);
  expect(control.checked).toBe(false);
  await snackSays('Saved on this device — syncs when online');
  await holds('party.grouping', false);

  failNextWrite();
  fireEvent.click(control);
  await snackSays('Something went wrong. Try again.');
  await waitFor(() => expect(control.checked).toBe(false));
});

test('a stepper counts every quick press, up to its maximum', async () => {
  const { holds } = await openSection('item', { settings: { 'item.qty_decimals': 1 } });
  const plus = await screen.findByLabelText('Quantity decimals +');
  act(() => {
    for (let presses = 0; presses < 2; presses++) plus.click();
  });
  await holds('item.qty_decimals', 3);
  fireEvent.click(plus);
  expect(plus.getAttribute('aria-disabled')).toBe('true');
  fireEvent.click(screen.getByText('BOX · Boxes'));
  await holds('item.default_unit', 'BOX');
});

test('the hours without internet can be typed, and more than the maximum is reduced to it', async () => {
  const { holds, stored } = await openSection('devices');
  const label = 'Billing without internet (hours, 0 = off)';
  for (const [typed, hours] of [
    ['48', 48],
    ['9999', 720],
    ['99999', 720],
    ['', 720],
  ] as const) {
    await type(label, typed);
    fireEvent.blur(await field(label));
    await holds('numbering.offline_hours', hours);
    await waitFor(async () => expect((await field(label)).value).toBe(`${hours}`));
  }
  for (const typed of ['2.5', '2,5']) {
    for (let length = 1; length <= typed.length; length++) await type(label, typed.slice(0, length));
    fireEvent.blur(await field(label));
    await screen.findByText('Enter a whole number, without decimals');
    expect((await field(label)).value).toBe(typed);
  }
  expect(await stored('numbering.offline_hours')).toBe(720);
  await type(label, '1,000');
  fireEvent.blur(await field(label));
  await waitFor(() => expect(screen.queryByText('Enter a whole number, without decimals')).toBeNull());
  await press(`${label} −`);
  await holds('numbering.offline_hours', 719);
  await waitFor(async () => expect((await field(label)).value).toBe('719'));
  expect(await stored('numbering.lost_device_skip')).toBe(50);
});

test('typed text is kept during a sync, and is saved on Enter, on leaving the field and on leaving the section', async () => {
  const { db, holds, sync, unmount } = await openSection('tally', { settings: { 'tally.enabled': true } });
  await type('Sales ledger in Tally', ' Sales ');
  fireEvent.blur(await field('Sales ledger in Tally'));
  await type('Tally company', ' Asha ');
  await sync({ 'tally.with_items': false });
  await waitFor(async () => expect((await field('Send items (stock) to Tally')).checked).toBe(false));
  fireEvent.keyDown(await field('Tally company'), { key: 'Enter' });
  await holds('tally.company', 'Asha');
  await type('Tally company', 'Bina');
  fireEvent.blur(await field('Tally company'));
  await holds('tally.company', 'Bina');
  await type('Tally address', 'http://tally:9000');
  unmount();
  await holds('tally.url', 'http://tally:9000');
  expect(await db.getAll("SELECT 1 FROM company_settings WHERE key = 'tally.sales_ledger'")).toEqual([]);
});

test('the name of a field that is emptied becomes the usual one again', async () => {
  const { holds } = await openSection('item_fields', { settings: { 'item_fields.batch': true } });
  const label = 'Batch No. field name';
  // Once from a name of the company's own, and once from the usual name.
  for (const name of ['Lot', '']) {
    if (name) {
      await type(label, name);
      fireEvent.blur(await field(label));
      await holds('item_fields.batch_label', name);
    }
    await type(label, ' ');
    fireEvent.blur(await field(label));
    await waitFor(async () => expect((await field(label)).value).toBe('Batch No.'));
    await holds('item_fields.batch_label', 'Batch No.');
  }
});

test('an invalid lock date is not saved, and an error shows the right format', async () => {
  const { stored, holds } = await openSection('tax');
  await type('Lock bills before', '31/02/2026');
  fireEvent.blur(await field('Lock bills before'));
  await screen.findByText(/Enter the date as DD\/MM\/YYYY/);
  expect(await stored('tax.lock_before')).toBe('');
  await type('Lock bills before', '31/03/2026');
  fireEvent.blur(await field('Lock bills before'));
  await holds('tax.lock_before', '2026-03-31');
});

test('an accountant with edit access can change the lock date, and no other setting', async () => {
  const { holds } = await openSection('tax', { role: 'accountant_edit' });
  await screen.findByText('You can change only “Lock bills before” here. For the rest, ask the owner.');
  await type('Lock bills before', '2026-12-01');
  fireEvent.blur(await field('Lock bills before'));
  await holds('tax.lock_before', '2026-12-01');
  const locked = screen.getAllByRole<HTMLInputElement>('switch').filter(({ disabled }) => !disabled);
  expect(locked).toEqual([]);
});

test('godowns are turned off only after a confirmation', async () => {
  const { stored, holds } = await openSection('godown', { settings: { 'godown.enabled': true } });
  const label = 'Godown management & Stock transfer';
  await flip(label);
  await press('No, Cancel');
  expect([await stored('godown.enabled'), (await field(label)).checked]).toEqual([true, true]);
  await flip(label);
  await press('Yes, Turn Off');
  await holds('godown.enabled', false);
  await screen.findByText(`Turn on “${label}” first`);
});

test('without a network, the composition switch moves back; once the service has accepted it, the category appears', async () => {
  const answers: Parameters<typeof fakeService>[0] = {};
  const { fetch, sent } = fakeService(answers);
  await openSection('tax', {
    platform: { fetch, secureStore: memoryStore({ access_token: 'a', refresh_token: 'r' }) },
    // The default firm is not registered for GST, but another one is. That is enough to show the switch.
    fill: (db) => register(db, 'unregistered', shop.firmId),
  });
  await flip('Composition scheme');
  await snackSays(/internet|connection/i);
  await waitFor(async () => expect((await field('Composition scheme')).checked).toBe(false));
  expect(screen.queryByText('Composition category')).toBeNull();

  answers['PATCH /v1/companies/shop'] = () => reply(200, { id: 'shop' });
  await flip('Composition scheme');
  await snackSays('GST registration updated');
  await screen.findByText('Composition category');
  expect(sent.at(-1)?.body).toEqual({ gst_registration: 'composition' });
});

test('help is shown in Hindi if there is a translation, otherwise in English, and a button shows the full text', async () => {
  const topics = [
    ['party.grouping', 'hi', 'ग्रुप।\n\n**और** बातें।'],
    ['party.grouping', 'en', 'Groups.'],
    ['party.status', 'en', 'Status.'],
  ] as const;
  await openSection('party', {
    platform: { systemLocale: () => 'hi-IN' },
    fill: (db) =>
      Promise.all(
        topics.map(([key, locale, body]) =>
          addRow(db, 'help_topics', { id: key + locale, key: `help.${key}`, locale, body }),
        ),
      ),
  });
  await screen.findByText('ग्रुप।');
  screen.getByText('Status.');
  await press('Party groups');
  screen.getByText('ग्रुप। और बातें।');
  expect(screen.queryByRole('button', { name: 'Active / inactive parties' })).toBeNull();
});

test('in a wide window, the first section replaces one that a biller may not see, and the search runs no query', async () => {
  const { getAll } = await openSection('import', { role: 'biller', platform: { viewportWidth: constant(900) } });
  await screen.findByText('Your role');
  expect(screen.queryByText('Keyboard shortcuts')).toBeNull();
  getAll.mockClear();
  await type('Search settings', 'imei');
  screen.getByText('Serial / IMEI tracking');
  await type('Search settings', ' zzz ');
  screen.getByText('No setting matches “zzz”');
  expect(getAll).not.toHaveBeenCalled();
});
