/*
 * Tests the "More" page as the user sees it, by the text and pressed state of its rows. Each test
 * opens its own scope and renders the page inside that scope's wrapper and a product. The second
 * test adds `RefusalNews`, because the message and the badge must both follow from the same
 * database row.
 */
import { act, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { openTestScope } from '@/core/company/testing';
import { kelvara } from '@/core/products/kelvara';
import { ProductProvider } from '@/core/products/productProvider';
import { shop } from '@/data/testing/company';
import { snackbar } from '@/ui/sheets/snackbar';
import { router } from '@/ui/testing/router';
import { RefusalNews } from '../sync/RefusalNews';
import { MoreScreen } from './MoreScreen';

/**
 * `textContent` joins a row's texts without a space, so a title with a badge of 1 reads "Sync
 * rejections1".
 */
const rows = () => screen.getAllByRole('button').map((row) => row.textContent);

test('"More" lists the areas without a tab, and marks the current theme', async () => {
  const { core, wrapper } = await openTestScope();
  render(
    <ProductProvider product={kelvara}>
      <MoreScreen />
    </ProductProvider>,
    { wrapper },
  );
  // Compares the whole list, so a missing, extra or reordered row fails. The inner arrays only
  // group the names.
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
  // A function, because the pressed rows must be read again after each click.
  const chosen = () => screen.getAllByRole('button', { pressed: true }).map((row) => row.textContent);
  expect(chosen()).toEqual(['Match device theme']);
  fireEvent.click(screen.getByText('Dark theme'));
  fireEvent.click(screen.getByText('Sunlight (high contrast)'));
  // Sunlight hides the mark of the dark theme but does not forget the choice: switching sunlight
  // off marks "Dark theme" again.
  expect(chosen()).toEqual(['Sunlight (high contrast)']);
  fireEvent.click(screen.getByText('Sunlight (high contrast)'));
  expect(chosen()).toEqual(['Dark theme']);

  fireEvent.click(screen.getByText('Log out'));
  await waitFor(() => expect(core.session.getState().status).toBe('signedOut'));
});

test('a refused change is told once the former message is gone, and its row carries the number of notices', async () => {
  const { data, wrapper } = await openTestScope();
  render(
    <ProductProvider product={kelvara}>
      <RefusalNews />
      <MoreScreen />
    </ProductProvider>,
    { wrapper },
  );
  // Occupies the snackbar first, so that the refusal has a message to wait for.
  act(() => snackbar.show('Item deleted', { action: { label: 'Undo', onPress: () => undefined } }));
  await data.db.execute(
    "INSERT INTO rejected_documents (id, company_id, doc_type, number, reason) VALUES ('n', ?, 'sale_edit', 'INV-7', '')",
    [shop.companyId],
  );
  // Waits for the badge before looking at the snackbar. By then the refusal has reached the page,
  // so finding "Item deleted" proves that it was not replaced.
  await waitFor(() => expect(rows()).toContain('Sync rejections1'));
  screen.getByText('Item deleted');
  act(() => snackbar.hide());
  await screen.findByText('Not saved: Edit of Sale bill · INV-7');
  fireEvent.click(screen.getByText('See why'));
  expect(router.push).toHaveBeenCalledWith('/rejections');
  await waitFor(() => expect(screen.queryByText(/^Not saved/)).toBeNull());
});
