/*
 * Sends error reports through the service and counts the lines that reach the log.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { openTestService } from '../testing/testService';

test('one sender cannot fill the log with error reports, and reports of others are still logged', async () => {
  const log = vi.spyOn(console, 'warn').mockImplementation(() => {});
  onTestFinished(() => log.mockRestore());
  const { call } = openTestService();
  const report = (from: string, message: string) =>
    call('POST', '/diagnostics/client-errors', { from, body: { entries: [{ source: 'app', message }] } });
  // Two reports of 100,000 characters fit into the hourly 262,144 of one sender, a third does not.
  // The sender gets 204 either way.
  for (let sent = 0; sent < 10; sent += 1) expect((await report('10.9.9.9', 'x'.repeat(100_000))).status).toBe(204);
  expect(log).toHaveBeenCalledTimes(2);
  await report('10.0.0.2', 'a real one');
  expect(log).toHaveBeenCalledTimes(3);
});
