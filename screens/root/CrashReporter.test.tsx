/*
 * Checks both ways in which a crash reaches the reporter: the replaced global handler, and the
 * events of a browser window. Each test ends by stopping the reporter and checking that nothing of
 * it is left.
 */
import { expect, test, vi } from 'vitest';
import { reportCrashes } from './CrashReporter';
import { onPageCrash } from './onPageCrash';

test('a crash is reported and then passed to the former handler, also if reporting fails', () => {
  const log: unknown[] = [];
  const former = (error: unknown) => log.push(error);
  // Plays the part of the global slot: calling `handler` runs whatever was installed last.
  let handler: (error: unknown, isFatal?: boolean) => void = former;
  const setGlobalHandler = (next: typeof handler) => {
    handler = next;
  };
  const errors = {
    report: vi.fn(({ level, message }) => void log.push([level, message])),
    flush: vi.fn(async () => void log.push('flush')),
  };
  const stop = reportCrashes(errors, { getGlobalHandler: () => handler, setGlobalHandler });
  const crash = new RangeError('too deep');
  handler(crash, true);
  handler(crash, false);
  // `splice(0)` also empties the log, so the check after the failing report sees only new entries.
  expect(log.splice(0)).toEqual([
    ['error', 'RangeError: too deep'],
    'flush',
    crash,
    ['warn', 'RangeError: too deep'],
    'flush',
    crash,
  ]);

  errors.report.mockImplementation(() => {
    throw new Error('no room');
  });
  handler(crash, true);
  expect(log).toEqual([crash]);
  stop();
  expect(handler).toBe(former);
});

test('in a browser, uncaught errors and promise rejections are reported until the reporter is stopped', () => {
  const report = vi.fn();
  const stop = onPageCrash(report);
  const error = new Error('too deep');
  const raise = () => {
    window.dispatchEvent(new ErrorEvent('error', { error }));
    // The listener reads only `reason`, so a plain event with that property is enough.
    window.dispatchEvent(Object.assign(new Event('unhandledrejection'), { reason: 'refused' }));
  };
  raise();
  stop();
  raise();
  expect(report.mock.calls).toEqual([[error], ['refused']]);
});
