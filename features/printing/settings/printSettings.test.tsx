/*
 * Tests how stored print settings and company pictures are read, changed and guarded. The first
 * tests feed damaged or unknown values to the pure parsers and expect usable defaults. The rest
 * render the hooks in a test scope with a database, and check what is shown or stored after a
 * write, or how a write is refused. Writes reach the hooks through queries, so those tests wait
 * for the new value to appear.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { toUserError } from '@/core/api/userError';
import { openTestScope } from '@/core/company/testing';
import { shop } from '@/data/testing/company';
import { availableColumnKeys, thermalColumnKeys } from '@/printing/model/columns';
import { defaultPage } from '@/printing/model/pageOptions';
import { parseColumnSetting } from './columnSetting';
import { useCompanyAssets, useFirmPictures } from './companyAssets';
import { pageOptionsFrom, parseDocTitles } from './printOptions';
import { usePrintSettings } from './printSettings';

const picture = (base64: string) => ({ base64, width: 1, height: 1 });

// Empty and broken text fall back to the default keys. A stored 'batch_no' counts as known, so the
// defaults do not apply, but it is reserved and is removed, which leaves only 'name'. In the last
// row, null and the unknown key are dropped, the numeric label becomes empty, and 'name' is
// switched on although it was stored as off.
test.each([
  ['', 'sl hsn unit mrp description name'],
  ['{broken', 'sl hsn unit mrp description name'],
  ['[{"key":"batch_no"}]', 'name'],
  ['[null,{"key":"new"},{"key":"amount","label":7},{"key":"name","on":false},{"key":"sl","on":false}]', 'amount name'],
])('the stored columns %s print %s', (stored, printed) => {
  const columns = parseColumnSetting(stored, thermalColumnKeys);
  // The label is joined to the key, so a label that should have been dropped would show up in the
  // text.
  expect(columns.flatMap(({ key, on, label }) => (on ? key + label : [])).join(' ')).toBe(printed);
  // Whatever was stored, each available column is present exactly once, so a screen can offer them
  // all.
  expect(columns.map(({ key }) => key).sort()).toEqual([...availableColumnKeys].sort());
});

test('an option that this version does not know gives the default', () => {
  // A single bad value must not spoil the others: the unknown word, the name of a built-in
  // property and the number each give their own default.
  expect(pageOptionsFrom({ 'print.accent': 'gold', 'print.paper': 'constructor', 'print.text_size': 3 })).toEqual(
    defaultPage,
  );
  expect(['["a"]', '7', '{', '{"sale":"Bill","expense":1}'].map(parseDocTitles)).toEqual([
    {},
    {},
    {},
    { sale: 'Bill' },
  ]);
});

test('arranged columns are stored with their own headings', async () => {
  const { result } = renderHook(usePrintSettings, await openTestScope());
  await act(() =>
    result.current.setColumns([
      { key: 'amount', on: true, label: ' Sum ' },
      { key: 'name', on: true, label: ' ' },
    ]),
  );
  // Headings are trimmed when the columns are resolved. One that holds only spaces counts as empty
  // and gives the default heading 'Item'.
  await waitFor(() =>
    expect(result.current.printColumns).toEqual([
      { key: 'amount', label: 'Sum', numeric: true },
      { key: 'name', label: 'Item', numeric: false },
    ]),
  );
});

test('a biller changes neither settings nor pictures', async () => {
  const scope = await openTestScope({ role: 'biller' });
  const { result } = renderHook(() => [usePrintSettings(), useCompanyAssets(), useFirmPictures()] as const, scope);
  const [settings, assets, pictures] = result.current;
  // Each write has to reject its promise. An error thrown directly would end the test here, before
  // the endings are collected. Removing a logo is refused even though none is stored, because
  // permission is checked before the id.
  const writes = [
    settings.set('print.paper', 'A5'),
    settings.setDocTitles({}),
    assets.save('logo', picture('x')),
    assets.remove('logo'),
    pictures.pick('logo', picture('x')),
  ];
  for (const ending of await Promise.all(writes.map((write) => write.catch(toUserError)))) {
    expect(ending).toEqual({ message: 'err_noPermission', detail: null });
  }
});

test('a picture is kept up to 96 KB, and can be removed', async () => {
  const { result } = renderHook(() => useCompanyAssets(), await openTestScope());
  // 131,076 characters with two padding signs decode to 98,307 - 2 = 98,305 bytes, one more than
  // the limit of 98,304.
  expect(await result.current.save('logo', picture(`${'A'.repeat(131_074)}==`))).toEqual({
    ok: false,
    reason: 'too_big',
  });
  // 131,072 characters without padding decode to exactly 98,304 bytes, and the limit itself is
  // still allowed.
  expect(await result.current.save('logo', picture('A'.repeat(131_072)))).toEqual({ ok: true });
  await waitFor(() => expect(result.current.logo?.firmId).toBe(shop.firmId));
  // No signature was stored, so its removal has no id to delete and simply succeeds.
  await Promise.all([result.current.remove('signature'), result.current.remove('logo')]);
  await waitFor(() => expect(result.current.logoUri).toBeNull());
});

test('a new firm gets the last picture that was picked for it, once it is saved', async () => {
  const scope = await openTestScope();
  const { result } = renderHook(() => useFirmPictures(), scope);
  for (const [kind, data] of [
    ['logo', 'first'],
    ['logo', 'iVBOR'],
    ['signature', 'sign'],
  ] as const) {
    // Each pick is rendered before the next step. `commit` reads the pictures from its own render,
    // so one taken from an older render would miss them.
    await act(() => result.current.pick(kind, picture(data)));
  }
  // Removing an unsaved picture leaves its kind without a value, and `commit` skips it. That is
  // why only the logo reaches the table.
  await act(() => result.current.remove('signature'));
  expect(result.current.logoUri).toBe('data:image/png;base64,iVBOR');
  // The hook was opened without a firm id, so the id of the newly saved firm is passed in here.
  await act(() => result.current.commit(shop.otherFirmId));
  expect(await scope.data.db.getAll('SELECT firm_id, kind, data FROM company_assets')).toEqual([
    { firm_id: shop.otherFirmId, kind: 'logo', data: 'iVBOR' },
  ]);
});
