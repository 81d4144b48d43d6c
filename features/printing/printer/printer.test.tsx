/*
 * Tests the device's printer settings from the stored record up to the two hooks that print a test
 * receipt. The first test drives the record directly with promises it settles by hand, which fixes
 * the order of reads and writes. The others render the hooks in a print shop scope and replace the
 * transport or the system print function, so that printing fails or succeeds on demand.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import type { KeyValueStore } from '@/core/device/platform';
import { SilentPrinterError } from '@/core/device/silentPrinterError';
import { defaultPrinterConfig, type PrinterConfig } from '@/core/settings/printerConfig';
import { openPrintShop } from '../testing';
import { printerRecord, usePrinterSettings } from './usePrinterSettings';
import { useThermalPage } from './useThermalPage';

test('a change waits until the stored record is read, and writes run one after another, even after a failed one', async () => {
  const read = Promise.withResolvers<string>();
  const firstWrite = Promise.withResolvers<void>();
  // Only the first write hangs on `firstWrite`. Later ones succeed at once.
  const set = vi.fn<KeyValueStore['set']>(async () => {}).mockReturnValueOnce(firstWrite.promise);
  const store = printerRecord({ get: () => read.promise, set, remove: async () => {} });
  const { update } = store.getState();
  // Both updates start while the read is still pending. `catch(String)` turns the expected failure
  // into text, so `Promise.all` can collect both endings.
  const writes = [update({ autoCut: false }).catch(String), update({ paper: 'mm58' })];
  read.resolve('{"host":"counter"}');
  await waitFor(() => expect(store.getState().value.paper).toBe('mm58'));
  // The second change is already visible in memory, but its write is still queued behind the first
  // one.
  expect(set).toHaveBeenCalledOnce();
  firstWrite.reject(new Error('full'));
  expect(await Promise.all(writes)).toEqual(['Error: full', undefined]);
  // The last write holds `autoCut` too, although the write for that change failed, because each
  // write stores the whole merged record.
  expect(JSON.parse(set.mock.lastCall?.[1] ?? '')).toEqual({
    ...defaultPrinterConfig,
    host: 'counter',
    autoCut: false,
    paper: 'mm58',
  });
});

test('a test print reports its result, and another open screen sees each change', async () => {
  // Only the first send fails. The invalid and the unavailable case below end before anything is
  // sent, so the 'silent' case meets this error.
  const send = vi.fn(async (_: Uint8Array) => {}).mockRejectedValueOnce(new SilentPrinterError('printer timeout'));
  const scope = await openPrintShop({
    platform: { printerTransport: ({ kind }) => (kind === 'tcp' ? { name: 'LAN', send } : null) },
  });
  const { result } = renderHook(usePrinterSettings, scope);
  const other = renderHook(usePrinterSettings, scope).result;
  // The update and the test print run in separate `act` calls, so `result.current` is read again
  // after the change has rendered.
  const testWith = async (changes: Partial<PrinterConfig>) => {
    await act(() => result.current.update(changes));
    return act(() => result.current.testPrint());
  };
  expect([await testWith({}), result.current.errors]).toEqual([
    { kind: 'invalid' },
    { host: 'printer_err_host', port: null },
  ]);
  expect(await testWith({ kind: 'usb', deviceId: '1' })).toEqual({ kind: 'unavailable' });
  expect(await testWith({ kind: 'tcp', host: 'counter' })).toEqual({ kind: 'silent', detail: 'printer timeout' });
  expect(await testWith({ customCols: 24 })).toEqual({ kind: 'ok', printer: 'LAN' });
  // The custom width of 24 columns shows up as a rule of 24 dashes in the hook that made no change
  // itself.
  expect(other.current.preview).toContain(`\n${'-'.repeat(24)}\n`);
});

test('the sample receipt is printed as a page on the chosen printer', async () => {
  const { wrapper, print } = await openPrintShop({ printer: { paper: 'mm58' } });
  const { result } = renderHook(() => useThermalPage(usePrinterSettings()), { wrapper });
  await act(() => result.current.choosePrinter('Roll'));
  print.html.mockRejectedValueOnce(new Error('off'));
  await act(() => result.current.testPrint());
  // The rejected print ends as a 'failed' result and does not escape from `testPrint`. Paper of 58
  // mm leaves 48 mm for the content.
  expect(result.current).toMatchObject({ result: 'failed', busy: false, widthMm: 48, printers: null });
  expect(print.html.mock.lastCall).toMatchObject([expect.stringContaining('48mm'), { printerName: 'Roll', copies: 1 }]);
});
