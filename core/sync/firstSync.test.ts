// @vitest-environment happy-dom
import { act, cleanup, render, waitFor } from '@testing-library/react';
import { createElement } from 'react';
import { afterEach, expect, test } from 'vitest';
import { openTestScope, syncStatus } from '../company/testing';
import { changing } from '../testing';
import { FirstSyncGate, type FirstSyncProgress, firstSyncPhase } from './firstSync';

afterEach(cleanup);

const downloading = (downloadedFraction: number | null) =>
  syncStatus({ hasSynced: false, downloadProgress: downloadedFraction === null ? null : { downloadedFraction } });

test.each([
  [0.456, 45],
  [1.2, 100],
  [-0.1, 0],
  [Number.NaN, null],
  [null, null],
])('a download of %s reads as %s per cent', (downloadedFraction, percent) => {
  const state = { companyName: 'Shop', hasSynced: false, connected: true, downloadedFraction, downloadFailed: false };
  expect(firstSyncPhase(state)).toMatchObject({ progress: { percent } });
});

test('a new company waits for its own row, even if the service reports an empty sync as complete', async () => {
  const { data, wrapper } = await openTestScope();
  const company = await data.db.get('SELECT * FROM ps_data__companies');
  await data.db.execute('DELETE FROM ps_data__companies');
  const { container } = render(createElement(FirstSyncGate, { render: () => 'first sync' }, 'bills'), { wrapper });
  await waitFor(() => expect(container.textContent).toBe('first sync'));
  await data.db.execute('INSERT INTO ps_data__companies VALUES (?, ?)', [`${company.id}`, `${company.data}`]);
  await waitFor(() => expect(container.textContent).toBe('bills'));
});

test('the progress never goes down, and a company that was shown once stays', async () => {
  const status = changing(downloading(0.4));
  const { wrapper } = await openTestScope({ status });
  const show = ({ companyName, percent, waiting, full }: FirstSyncProgress) =>
    `${companyName} ${percent} ${full ? 'full' : waiting}`;
  const { container } = render(createElement(FirstSyncGate, { render: show }, 'bills'), { wrapper });
  const shownTexts = [container.textContent];
  const showNext = (next: ReturnType<typeof syncStatus>) => {
    act(() => status.set(next));
    shownTexts.push(container.textContent);
  };
  for (const fraction of [0.35, null, 0.6]) showNext(downloading(fraction));
  showNext({ ...downloading(null), dataFlowStatus: { downloadError: new Error('offline') } });
  showNext({ ...downloading(null), dataFlowStatus: { downloadError: new Error('disk I/O error') } });
  showNext(syncStatus());
  showNext(downloading(0.1));
  expect(shownTexts).toEqual([
    'Test shop 40 false',
    'Test shop 40 false',
    'Test shop 40 false',
    'Test shop 60 false',
    'Test shop 60 true',
    'Test shop 60 full',
    'bills',
    'bills',
  ]);
});
