import { describe, expect, test } from 'vitest';
import { parseSettingType } from './settingDef';
import { SettingsRegistry, type SettingValue } from './settingsRegistry';

const { defs, lookup, enabled, value, intValue, moneyValue, stringValue, defaults } = SettingsRegistry;

test('every definition is consistent', () => {
  const groups = SettingsRegistry.groups.map((group) => group.key);
  expect(Object.keys(defaults())).toEqual(defs.map((def) => def.key));
  expect(new Set(defs.map((def) => def.group))).toEqual(new Set(groups));
  for (const def of defs) {
    if (def.type === 'enum') expect(def.options, def.key).toContain(def.defaultValue);
    if (def.type === 'int') {
      expect(def.defaultValue, def.key).toBeGreaterThanOrEqual(def.min ?? Number.NaN);
      expect(def.defaultValue, def.key).toBeLessThanOrEqual(def.max ?? Number.NaN);
    }
    const chain = [def.key];
    for (let next = def.requires; next; next = lookup(next)?.requires ?? '') {
      expect(lookup(next)?.type, `${def.key} requires ${next}`).toBe('bool');
      expect(chain, def.key).not.toContain(next);
      chain.push(next);
    }
  }
});

test('a group lists its settings, even if their keys begin with another group', () => {
  expect(SettingsRegistry.forGroup('general').map((def) => def.key)).toEqual([
    'general.multi_firm',
    'numbering.offline_hours',
    'numbering.lost_device_skip',
  ]);
  expect(SettingsRegistry.forGroup('numbering')).toEqual([]);
});

test('lists that are stored as text can be parsed', () => {
  expect(JSON.parse(stringValue({}, 'sale.payment_terms'))).toHaveLength(5);
  expect(stringValue({}, 'sale.payment_terms')).toMatch(/^\[{"name":"Due on receipt","days":0},/);
  expect(JSON.parse(stringValue({}, 'print.doc_titles'))).toMatchObject({ sale: 'Tax Invoice', expense: 'Expense' });
});

test('a switch is on only while all settings that it requires are on', () => {
  expect(enabled({}, 'item.low_stock_dialog')).toBe(true);
  expect(enabled({ 'item.stock_maintenance': null }, 'item.low_stock_dialog')).toBe(true);
  expect(enabled({ 'item.enabled': false, 'item.low_stock_dialog': true }, 'item.low_stock_dialog')).toBe(false);
  expect(enabled({}, 'print.batch_no')).toBe(false);
  expect(enabled({ 'item_fields.batch': true }, 'print.batch_no')).toBe(true);
  // Only the boolean `true` counts as on.
  expect(enabled({ 'general.multi_firm': 'true' }, 'general.multi_firm')).toBe(false);
  expect(enabled({ 'sale.round_off': 1 }, 'sale.round_off')).toBe(false);
  expect(enabled({ 'no.such': true }, 'no.such')).toBe(false);
  expect(enabled({}, 'item.qty_decimals')).toBe(false);
});

test('a stored value is returned unchanged', () => {
  expect(value({ 'print.paper': 'A3' }, 'print.paper')).toBe('A3');
  expect(value({ 'no.such': 7 }, 'no.such')).toBe(7);
  expect(value({}, 'no.such')).toBeNull();
  expect(stringValue({}, 'no.such')).toBe('');
  expect(stringValue({ 'tally.company': 5 }, 'tally.company')).toBe('5');
});

describe('invalid stored values cause no errors', () => {
  test.each<[SettingValue, number]>([
    [null, 2],
    [3.7, 3],
    [-2.9, -2],
    [-0.5, 0],
    [99, 99],
    [Number.POSITIVE_INFINITY, 0],
    [' 12 ', 12],
    ['+7', 7],
    ['-0x1A', -26],
    ['0XfF', 255],
    ['12abc', 0],
    ['1e3', 0],
    ['1.5', 0],
    ['', 0],
    [true, 0],
  ])('whole number of %j is %d', (stored, expected) => {
    expect(intValue({ 'item.qty_decimals': stored }, 'item.qty_decimals')).toBe(expected);
  });

  test.each<[SettingValue, bigint]>([
    [null, 10000n],
    [2500, 2500n],
    [0, 0n],
    [-5, 10000n],
    [12.5, 10000n],
    [2 ** 53, 10000n],
    ['2500', 10000n],
  ])('amount of %j is %d', (stored, expected) => {
    const key = 'loyalty.earn_amount_per_point';
    expect(moneyValue({ [key]: stored }, key)).toBe(expected);
  });
});

test('there are only five setting types', () => {
  expect(parseSettingType('money')).toBe('money');
  for (const text of ['Bool', 'decimal', '']) {
    expect(() => parseSettingType(text)).toThrow(new Error(`unknown setting type: ${text}`));
  }
});
