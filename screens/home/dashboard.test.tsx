import { render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { openTestScope } from '@/core/company/testing';
import { addSetting } from '@/data/testing/company';
import { DashboardBody } from './DashboardScreen';

test('only a shop with godowns sees the hint about their new place', async () => {
  const { data, wrapper } = await openTestScope();
  render(<DashboardBody />, { wrapper });
  await screen.findByText(/^Cash/);
  expect(screen.queryByText(/Godowns are under Items/)).toBeNull();
  await addSetting(data.db, 'godown.enabled', true);
  await screen.findByText(/Godowns are under Items/);
});
