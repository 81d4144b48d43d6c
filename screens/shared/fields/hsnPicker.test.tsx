import { fireEvent, render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { openTestScope } from '@/core/company/testing';
import { english } from '@/core/messages/english';
import { fakeService, reply } from '@/core/testing';
import { HsnPickerSheet } from './HsnPickerSheet';

const codes = (from: number, to: number) =>
  Array.from({ length: to - from }, (_, at) => ({ kind: 'hsn', code: String(3401 + from + at), description: 'Soap' }));

test('a code is picked from the second page, and a search without results says so', async () => {
  const service = fakeService({
    'GET /v1/hsn-codes?limit=30&offset=0': () => reply(200, { items: codes(0, 30), total: 32 }),
    'GET /v1/hsn-codes?limit=30&offset=30': () => reply(200, { items: codes(30, 32), total: 32 }),
    'GET /v1/hsn-codes?q=tin&limit=30&offset=0': () => reply(200, { items: [], total: 0 }),
  });
  const { wrapper } = await openTestScope({ platform: { fetch: service.fetch } });
  const [onPick, onClose] = [vi.fn(), vi.fn()];
  const sheet = (open: boolean) => <HsnPickerSheet open={open} onPick={onPick} onClose={onClose} />;
  const { rerender } = render(sheet(false), { wrapper });
  expect(service.calls()).toEqual([]);

  rerender(sheet(true));
  await screen.findByText('3401');
  const more = screen.getAllByRole('button').at(-1) as HTMLElement;
  fireEvent.click(more);
  fireEvent.click(await screen.findByText('3432'));
  expect([onPick.mock.calls, onClose.mock.calls.length]).toEqual([[['3432']], 1]);

  const field = screen.getByRole('textbox');
  fireEvent.change(field, { target: { value: ' ti' } });
  fireEvent.change(field, { target: { value: ' tin ' } });
  // "No code matches" must not show before the search has finished.
  expect(screen.queryByText(/No code matches/)).toBeNull();
  await screen.findByText('No code matches “tin”');
  expect(service.calls()).toHaveLength(3);
});

test('offline, the sheet says so instead of "No code matches"', async () => {
  const { core, wrapper } = await openTestScope();
  core.queryClient.setDefaultOptions({ queries: { retry: false, networkMode: 'always' } });
  render(<HsnPickerSheet open onPick={vi.fn()} onClose={vi.fn()} />, { wrapper });
  await screen.findByText(english.hsn_offline);
  expect(screen.queryByText(/No code matches/)).toBeNull();
});
