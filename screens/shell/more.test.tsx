import { fireEvent, render, screen, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { openTestScope } from '@/core/company/testing';
import { kelvara } from '@/core/products/kelvara';
import { ProductProvider } from '@/core/products/productProvider';
import { MoreScreen } from './MoreScreen';

const rows = () => screen.getAllByRole('button').map((row) => row.textContent);

test('"More" lists the areas without a tab, and marks the current theme', async () => {
  const { core, wrapper } = await openTestScope();
  render(
    <ProductProvider product={kelvara}>
      <MoreScreen />
    </ProductProvider>,
    { wrapper },
  );
  expect(rows()).toEqual([
    ...[
      'Purchases',
      'Reports',
      'Cash & Bank',
      'Accounting',
      'Sync rejections',
      'Activity',
      'Users & roles',
      'Settings',
    ],
    'Switch company',
    ...['Sunlight (high contrast)', 'Match device theme', 'Light theme', 'Dark theme', 'हिंदी में बदलें'],
    'Log out',
  ]);
  const chosen = () => screen.getAllByRole('button', { pressed: true }).map((row) => row.textContent);
  expect(chosen()).toEqual(['Match device theme']);
  fireEvent.click(screen.getByText('Dark theme'));
  fireEvent.click(screen.getByText('Sunlight (high contrast)'));
  expect(chosen()).toEqual(['Sunlight (high contrast)']);
  fireEvent.click(screen.getByText('Sunlight (high contrast)'));
  expect(chosen()).toEqual(['Dark theme']);

  fireEvent.click(screen.getByText('Log out'));
  await waitFor(() => expect(core.session.getState().status).toBe('signedOut'));
});
