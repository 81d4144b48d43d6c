import { expect, onTestFinished, test, vi } from 'vitest';
import { memoryStore, testPlatform } from '../testing';
import { sendLeftovers } from './leftovers';

test('an interrupted upload is repeated until all changes are sent', async () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const visit = vi.fn(async (): Promise<undefined | null> => undefined).mockResolvedValueOnce(null);
  sendLeftovers({
    platform: testPlatform({ prefs: memoryStore() }),
    api: { reachable: async () => true },
    senders: {
      keptSessions: async () => [{ userId: 'asha', companies: ['shop'] }],
      endFinishedSessions: async () => {},
    },
    files: { isInUse: () => false, visit },
    me: () => null,
    onError: vi.fn(),
  } as unknown as Parameters<typeof sendLeftovers>[0]);
  await vi.advanceTimersByTimeAsync(300_000);
  expect(visit).toHaveBeenCalledTimes(2);
});
