import { expect, onTestFinished, test, vi } from 'vitest';
import { inTurns } from './downloads';

test('a user with twelve unread downloads must wait for the next one until the oldest is disconnected, and others need not wait', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  const hungUp: number[] = [];
  const open = (userId: string, n = 0) => inTurns([1, 2].values(), userId, () => hungUp.push(n));
  const stalled = Array.from({ length: 12 }, (_, n) => open('asha', n));
  for (const download of stalled) await download.next();

  let isServed = false;
  const next = open('asha').next();
  void next.then(() => {
    isServed = true;
  });
  expect(await open('bina').next()).toEqual({ done: false, value: 1 });
  expect([isServed, hungUp]).toEqual([false, []]);
  vi.setSystemTime(Date.now() + 60_000);
  expect(await next).toEqual({ done: false, value: 1 });
  expect(hungUp).toEqual([0]);
});
