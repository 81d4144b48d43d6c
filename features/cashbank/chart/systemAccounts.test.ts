/*
 * Compares the translation table with the built-in accounts that a test company really stores, so
 * an account added without a text makes the test fail.
 */
import { expect, test } from 'vitest';
import { createFormatter } from '@/core/messages/formatter';
import { messages } from '@/core/messages/messages';
import { openTestCompany } from '@/service/testing/testCompany';
import { openTestDevice } from '@/service/testing/testDevice';
import { accountName } from './systemAccounts';

test('every built-in account has a name in both languages', async () => {
  const device = await openTestDevice(await openTestCompany(), 'counter');
  await device.pull();
  const rows = await device.db.getAll('SELECT name FROM accounts WHERE is_system = 1');
  const names = rows.map(({ name }) => `${name}`);
  // Without a known name in the list, an empty result would pass the checks below.
  expect(names).toContain('Opening Balance Equity');

  const [en, hi] = [createFormatter('en', messages.en).t, createFormatter('hi', messages.hi).t];
  expect(names.map((name) => accountName(name, en))).toEqual(names);
  // Looks for at least one Devanagari letter, so a name left in English is listed.
  expect(names.filter((name) => !/[\u0900-\u097f]/.test(accountName(name, hi)))).toEqual([]);
  // Every object inherits a `constructor`, which the lookup must not mistake for a text.
  expect(accountName('constructor', hi)).toBe('constructor');
});
