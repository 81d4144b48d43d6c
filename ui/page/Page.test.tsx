import { render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { openTestScope } from '@/core/company/testing';
import { EmptyState } from '../lists/EmptyState';
import { Page } from './Page';

test('the floating button shrinks to its icon while the page has a button of its own', async () => {
  const { wrapper } = await openTestScope();
  const clear = { label: 'Clear filters', onPress: vi.fn() };
  const page = (action?: typeof clear) => (
    <Page fab={{ label: 'New party', onPress: vi.fn() }}>
      <EmptyState icon="search" title="Nothing matches" action={action} />
    </Page>
  );
  const { rerender } = render(page(), { wrapper });
  const shown = () => screen.getByRole('button', { name: 'New party' }).textContent;
  expect(shown()).toBe('New party');
  rerender(page(clear));
  expect(shown()).toBe('');
});
