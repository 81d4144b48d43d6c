/*
 * Checks that leaving a company's pages clears the snackbar, and that the first download screen
 * reports its progress correctly to the eye and to assistive technology.
 */
import { render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { openTestScope } from '@/core/company/testing';
import { snackbar } from '@/ui/sheets/snackbar';
import { CompanyScreens } from './CompanyLayout';
import { FirstSyncScreen } from './FirstSyncScreen';

test('closing a company hides a message whose "Undo" would write to its database', async () => {
  const { wrapper } = await openTestScope();
  const { unmount } = render(<CompanyScreens />, { wrapper });
  // Shown after the render, so the unmount below is what has to remove it. The snackbar lives
  // outside the component tree and would otherwise outlast it.
  snackbar.show('Item deleted', { action: { label: 'Undo', onPress: () => undefined } });
  unmount();
  expect(snackbar.current()).toBeNull();
});

// The expected value is null in the last case because `getAttribute` returns null for a missing
// attribute: an unknown percentage must leave out `aria-valuenow`, not set it to 0.
test.each([
  [{ percent: 40, waiting: false }, '40', /^Only the first time/],
  [{ percent: 100, waiting: false }, '100', 'Preparing your data…'],
  [{ percent: null, waiting: true }, null, /^Waiting for internet/],
])('the first download: %o', async (progress, value, says) => {
  const { wrapper } = await openTestScope();
  render(<FirstSyncScreen p={{ companyName: 'Shanti Stores', ...progress }} />, { wrapper });
  const bar = screen.getByRole('progressbar', { name: 'Setting up Shanti Stores on this device' });
  expect(bar.getAttribute('aria-valuenow')).toBe(value);
  expect(screen.getByText(says)).toBeTruthy();
});
