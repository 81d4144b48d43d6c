// @vitest-environment happy-dom
import { act, cleanup, renderHook, waitFor } from '@testing-library/react';
import { createElement, type ReactNode } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import { CoreContext } from '../app/coreContext';
import { createCoreServices } from '../app/services';
import type { PlatformScanner, ScannerPermission } from '../device/platform';
import { testPlatform } from '../testing';
import { type CameraScannerOptions, useCameraScanner, useScannerAvailable } from './cameraScanner';

afterEach(cleanup);

const granted: ScannerPermission = { status: 'granted', canAskAgain: true };

function camera(changes: Partial<PlatformScanner> = {}): PlatformScanner {
  return {
    isAvailable: async () => true,
    permission: async () => granted,
    requestPermission: async () => granted,
    feedback: vi.fn(),
    ...changes,
  };
}

async function open(scanner: PlatformScanner | undefined, options: Partial<CameraScannerOptions> = {}) {
  const value = createCoreServices(testPlatform({ scanner }));
  const initialProps = { open: true, mode: 'single', onScan: vi.fn(), onClose: vi.fn(), ...options } as const;
  const wrapper = ({ children }: { children: ReactNode }) => createElement(CoreContext, { value }, children);
  const hook = renderHook((props: CameraScannerOptions) => useCameraScanner(props), { wrapper, initialProps });
  await waitFor(() => expect(hook.result.current?.view).toMatch(/camera|denied|unavailable/));
  return { ...hook, options: initialProps };
}

test('if two codes arrive at once, a single scan accepts the first, and the camera closes after the answer', async () => {
  const { promise, resolve } = Promise.withResolvers<void>();
  const onScan = vi.fn(() => promise);
  const { result, options } = await open(camera(), { onScan });
  const codes = act(async () => {
    const handled = [result.current.handle(' 8901 '), result.current.handle('8902')];
    expect(options.onClose).not.toHaveBeenCalled();
    resolve();
    await Promise.all(handled);
  });
  await codes;
  expect(onScan.mock.calls).toEqual([['8901']]);
  expect(options.onClose).toHaveBeenCalledOnce();
});

test('a continuous scan lists the codes in the order of their answers, with refused and failed ones', async () => {
  const onScan = vi.fn(async (code: string) => {
    if (code === 'broken') throw new Error('database is closed');
    return code !== 'unknown';
  });
  const { result, rerender, options } = await open(camera(), { mode: 'continuous', onScan });
  await act(async () => {
    for (const code of ['A', 'A', 'unknown', 'broken']) await result.current.handle(code);
  });
  expect(result.current.values).toEqual([
    { value: 'broken', ok: false },
    { value: 'unknown', ok: false },
    { value: 'A', ok: true },
  ]);
  act(result.current.toggleTorch);
  expect(result.current.torch).toBe(true);
  rerender({ ...options, open: false });
  rerender({ ...options, open: true });
  await waitFor(() => expect(result.current).toMatchObject({ values: [], torch: false, view: 'camera' }));
});

test('the user is asked once for the camera permission, and can be asked again after a refusal', async () => {
  const denied: ScannerPermission = { status: 'denied', canAskAgain: true };
  const requestPermission = vi.fn().mockResolvedValueOnce(denied).mockResolvedValue(granted);
  const permission = async (): Promise<ScannerPermission> => ({ status: 'undetermined', canAskAgain: true });
  const { result } = await open(camera({ permission, requestPermission }));
  expect(result.current).toMatchObject({ view: 'denied', canAskAgain: true });
  await act(() => result.current.askAgain());
  expect(result.current.view).toBe('camera');
});

test.each([
  ['has no camera', undefined],
  ['says so', camera({ isAvailable: async () => false })],
  ['fails to answer', camera({ permission: () => Promise.reject(new Error('busy')) })],
])('a device that %s cannot scan', async (_, scanner) => {
  const { result } = await open(scanner);
  expect(result.current.view).toBe('unavailable');
});

test('scanning is available once the device has answered that it can scan', async () => {
  const value = createCoreServices(testPlatform({ scanner: camera() }));
  const wrapper = ({ children }: { children: ReactNode }) => createElement(CoreContext, { value }, children);
  const seen: boolean[] = [];
  renderHook(() => seen.push(useScannerAvailable()), { wrapper });
  await waitFor(() => expect(seen).toEqual([false, true]));
});
