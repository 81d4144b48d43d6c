import { expect, onTestFinished, test, vi } from 'vitest';
import { memoryStore, testPlatform } from '../testing';
import { sendLeftovers } from './leftovers';

test('who was sent away from the books in the middle comes back, until all has been sent', async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const visit = vi.fn(async (): Promise<undefined | null> => undefined).mockResolvedValueOnce(null);
  sendLeftovers({
    platform: testPlatform({ prefs: memoryStore() }),
    api: { reachable: async () => true },
    senders: { left: async () => [{ userId: 'asha', companies: ['shop'] }], signOutDone: async () => {} },
    files: { isInUse: () => false, visit },
    me: () => null,
    onError: vi.fn(),
  } as unknown as Parameters<typeof sendLeftovers>[0]);
  await vi.advanceTimersByTimeAsync(300_000);
  expect(visit).toHaveBeenCalledTimes(2);
});
