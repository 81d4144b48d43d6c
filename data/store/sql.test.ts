/*
 * Checks the SQL builders in two ways: the statement text and parameters are compared directly,
 * and a large insert runs against a test database. Most cases guard the pairing of placeholders
 * with parameters, or the refusal of a value or name before it reaches a statement.
 */
import { expect, test } from 'vitest';
import { tableColumns } from '../schema/schema';
import { openTestDatabase } from '../testing/openTestDatabase';
import { insertRows, insertSql, joinSql, raw, sql, sqlInt, sqlList, updateSql } from './sql';

const known = tableColumns.units;

test('statements with unknown columns are refused', () => {
  expect(insertSql('units', { id: 'u', code: 'PCS', name: null }, known)).toEqual({
    sql: 'INSERT INTO units (id, code, name) VALUES (?, ?, ?)',
    params: ['u', 'PCS', null],
  });
  expect(updateSql('units', 'u', { name: 'Pieces', hlc: 'h' }, known)).toEqual({
    sql: 'UPDATE units SET name = ?, hlc = ? WHERE id = ?',
    params: ['Pieces', 'h', 'u'],
  });
  // Both `colour` and `size` are unknown; the error names the first in key order.
  expect(() => insertSql('units', { id: 'u', colour: 'red', size: 1 }, known)).toThrow('unknown column units.colour');
  expect(() => updateSql('units', 'u', { 'name = 1 --': 1 }, known)).toThrow('unknown column units.name = 1 --');
  expect(() => updateSql('firms', 'f', { deleted_at: 'now' }, tableColumns.firms)).toThrow(
    'unknown column firms.deleted_at',
  );
});

test('more rows than fit into one statement are all inserted', async () => {
  const db = await openTestDatabase();
  // Three columns allow 30,000 / 3 = 10,000 rows in a statement, so the last row needs a second
  // one.
  const rows = Array.from({ length: 10_001 }, (_, n) => ({ id: `u${n}`, code: `c${n}`, decimals: n }));
  await db.writeTransaction((tx) => insertRows(tx, 'units', rows));
  // `own` counts the rows whose three values still belong together, so parameters shifted between
  // rows would lower it.
  expect(
    await db.get("SELECT COUNT(*) AS n, SUM(code = 'c' || decimals AND id = 'u' || decimals) AS own FROM units"),
  ).toEqual({ n: 10_001, own: 10_001 });
  await insertRows(db, 'units', []);
});

test('an amount too large for an exact number is refused, not rounded', () => {
  expect(sqlInt(-123456789012n)).toBe(-123456789012);
  // 2^53 is one above the largest safe integer.
  expect(() => sqlInt(2n ** 53n)).toThrow(RangeError);
});

test('nested parts of a statement keep their parameters in order', () => {
  const { name, ids } = { name: "x' OR 1=1 --", ids: [1, 2] };
  const search = sql`name = ${name}`;
  const chosen = sql`id IN (${sqlList(ids)})`;
  // The null is bound like any plain value, although its `typeof` is "object".
  expect(sql`SELECT ${0} AS o FROM ${raw('units')} WHERE ${joinSql([search, chosen], ' AND ')} LIMIT ${null}`).toEqual({
    sql: 'SELECT ? AS o FROM units WHERE name = ? AND id IN (?, ?) LIMIT ?',
    params: [0, name, 1, 2, null],
  });
});
