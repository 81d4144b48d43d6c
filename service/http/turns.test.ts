/*
 * Checks with a single slot that `Turns` alternates between askers, limits each queue and survives
 * a failing task.
 */
import { expect, test } from 'vitest';
import { Turns } from './turns';

test('askers take turns, and an asker with too many waiting tasks is refused', async () => {
  const turns = new Turns({ atOnce: 1, waiting: 3 });
  const served: string[] = [];
  const ask = (asker: string) => turns.run(asker, async () => void served.push(asker));
  const flood = Promise.allSettled(['flood', 'flood', 'flood', 'flood', 'flood'].map(ask));
  await Promise.all([ask('asha'), ask('bina'), ask('asha')]);
  expect((await flood).map(({ status }) => status)).toEqual([...Array(4).fill('fulfilled'), 'rejected']);
  // The first flood task starts at once and three wait; each served queue then moves behind the
  // others.
  expect(served).toEqual(['flood', 'flood', 'asha', 'bina', 'flood', 'asha', 'flood']);

  // The failed task must free the only slot, or bina's would wait for ever.
  await expect(turns.run('asha', () => Promise.reject(new Error('failed')))).rejects.toThrow('failed');
  expect(await turns.run('bina', async () => 'goes on')).toBe('goes on');
});
