/*
 * Runs the search hook against a fake service, to check where paging ends and that the hook
 * recovers from being offline without any call by the user.
 */
import { act, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { fakeService, reply } from '@/core/testing';
import { openMoneyDesk } from './testing';
import { useHsnSearch } from './useHsnSearch';

test('loading continues after a short page, and ends after an empty one', async () => {
  const { fetch } = fakeService({
    'GET /v1/hsn-codes?limit=30&offset=0': () =>
      reply(200, { items: [{ kind: 'hsn', code: '3401', description: '' }], total: 9 }),
    'GET /v1/hsn-codes?limit=30&offset=1': () => reply(200, { items: [], total: 9 }),
  });
  const search = await (await openMoneyDesk({ platform: { fetch } })).open(() => useHsnSearch(true));
  await waitFor(() => expect(search.current).toMatchObject({ hasMore: true, loading: false }));
  act(() => search.current.loadMore());
  await waitFor(() => expect(search.current).toMatchObject({ hasMore: false, loading: false, failed: false }));
});

test('the codes load by themselves once the network is back', async () => {
  const answers: Parameters<typeof fakeService>[0] = {};
  const { fetch } = fakeService(answers);
  const search = await (await openMoneyDesk({ platform: { fetch } })).open(() => useHsnSearch(true));
  await waitFor(() => expect(search.current.offline).toBe(true), { timeout: 5_000 });
  // The hook was started with an empty table of answers. Filling that same table lets its next
  // retry succeed, which comes after 3 seconds.
  answers['GET /v1/hsn-codes?limit=30&offset=0'] = () =>
    reply(200, { items: [{ kind: 'hsn', code: '3401', description: '' }], total: 1 });
  await waitFor(() => expect(search.current).toMatchObject({ offline: false, total: 1 }), { timeout: 10_000 });
}, 20_000);
