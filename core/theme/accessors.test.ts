// @vitest-environment happy-dom
import { act, cleanup, renderHook } from '@testing-library/react';
import { createElement, type ReactNode } from 'react';
import { afterEach, expect, test } from 'vitest';
import { usePrefs } from '../app/accessors';
import { CoreContext } from '../app/coreContext';
import { createCoreServices } from '../app/services';
import { changing, testPlatform } from '../testing';
import { useLayoutClass, useMacKeys, useResolvedTheme } from './accessors';

// Unmounts the hook after each test, which also ends its subscriptions.
afterEach(cleanup);

test('the theme follows the device until the user chooses one, and the layout follows the window', () => {
  // The device starts dark, so the first check cannot pass merely because light is the usual
  // theme.
  const systemColorScheme = changing<'light' | 'dark'>('dark');
  const viewportWidth = changing(412);
  const core = createCoreServices(testPlatform({ systemColorScheme, viewportWidth, os: 'macos' }));
  // Counts the renders, to show below that some changes cause none.
  let drawn = 0;
  const { result } = renderHook(
    () => {
      drawn += 1;
      return {
        theme: useResolvedTheme(),
        kari: useResolvedTheme('kari').accent,
        layout: useLayoutClass(),
        mac: useMacKeys(),
        choose: usePrefs((prefs) => prefs.setThemeMode),
      };
    },
    { wrapper: ({ children }: { children: ReactNode }) => createElement(CoreContext, { value: core }, children) },
  );
  expect(result.current).toMatchObject({ layout: 'compact', kari: 'kari', mac: true });
  expect(result.current.theme).toEqual({ preference: 'system', mode: 'dark', accent: 'vaanam' });

  // Inside act, so React has rendered the change before the next line reads the result.
  act(() => systemColorScheme.set('light'));
  expect(result.current.theme).toMatchObject({ preference: 'system', mode: 'light' });
  act(() => result.current.choose('sunlight'));
  // The device turns dark again, but the chosen theme must stay.
  act(() => systemColorScheme.set('dark'));
  expect(result.current.theme).toMatchObject({ preference: 'sunlight', mode: 'sunlight' });

  const before = drawn;
  // 412 and 500 are both compact, so the hook must not render again.
  act(() => viewportWidth.set(500));
  expect(drawn).toBe(before);
  // 1100 lies in another class, which shows that the subscription still works after the ignored
  // change.
  act(() => viewportWidth.set(1100));
  expect(result.current.layout).toBe('expanded');
});
