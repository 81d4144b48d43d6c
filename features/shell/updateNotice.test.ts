/*
 * Checks `updateNotice`, a pure function, with two tables of cases: one for whether a notice
 * appears and how urgent it is, the other for which download address is kept and whether it counts
 * as coming from the store. Each row overrides only the fields of a neutral update state that
 * matter to it.
 */
import { expect, test } from 'vitest';
import { updateNotice } from './updateNotice';

const nothing = { required: false, requiredBy: null, available: false, latest: null, downloadUrl: null };
const ours = 'https://kelvara.example/app.apk';

test.each([
  ['no newer version', {}, null, null],
  ['a newer version', { available: true, latest: '2.0' }, null, 'available'],
  ['a version whose notice was closed', { available: true, latest: '2.0' }, '2.0', null],
  ['the next version after that', { available: true, latest: '2.1' }, '2.0', 'available'],
  ['a newer version without a number', { available: true }, null, null],
  [
    'an update with a deadline, although its notice was closed',
    { requiredBy: '2027-01-31', latest: '2.0' },
    '2.0',
    'soon',
  ],
  ['a required update', { required: true, requiredBy: '2027-01-31' }, null, 'required'],
])('%s', (_news, update, dismissed, urgency) => {
  expect(updateNotice({ ...nothing, ...update }, dismissed)?.urgency ?? null).toBe(urgency);
});

// The slash at the end of `STORE` keeps "play.google.com.example" from passing as the store.
// Without a usable web address, `fromStore` is true.
test.each([
  [ours, ours, false],
  ['https://play.google.com/store/apps/details?id=app', 'https://play.google.com/store/apps/details?id=app', true],
  ['https://play.google.com.example/app', 'https://play.google.com.example/app', false],
  [null, null, true],
  ['httpx:payload', null, true],
  ['javascript:alert(1)', null, true],
])('the download URL %s opens %s', (downloadUrl, address, fromStore) => {
  expect(updateNotice({ ...nothing, required: true, downloadUrl }, null)).toMatchObject({ address, fromStore });
});
