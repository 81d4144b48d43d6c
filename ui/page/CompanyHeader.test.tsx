import { fireEvent, render, screen, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { openTestScope } from '@/core/company/testing';
import { AssistantLaunchProvider } from '../controls/AssistantLaunch';
import { CompanyHeader } from './CompanyHeader';

test('a hub shows the number of changes to upload, and the assistant if it is available', async () => {
  const { data, wrapper } = await openTestScope();
  await data.db.execute("UPDATE parties SET name = 'Anu' WHERE name = 'Asha'");
  const launch = { visible: true, open: false, label: 'Ask', onPress: vi.fn() };
  const header = (visible: boolean) => (
    <AssistantLaunchProvider value={{ ...launch, visible }}>
      <CompanyHeader title="Sales" />
    </AssistantLaunchProvider>
  );
  const { rerender } = render(header(false), { wrapper });
  await waitFor(() => expect(screen.getByLabelText('Saved · syncs soon').textContent).toMatch(/\d$/));
  expect(screen.queryByRole('button')).toBeNull();
  rerender(header(true));
  fireEvent.click(screen.getByRole('button', { name: 'Ask', expanded: false }));
  expect(launch.onPress).toHaveBeenCalledOnce();
});
