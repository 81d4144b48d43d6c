import { expect, test, vi } from 'vitest';
import { createUpdateStore } from './appUpdate';

const answer = {
  latest: '2.1',
  update_available: true,
  required: false,
  required_by: '2026-09-01',
  min_version: '1.8',
  download_url: 'https://store/app',
  notes: 'Faster',
};

test('a refused request marks the app as outdated and keeps other results of the last check, and a failed check changes nothing', async () => {
  const getAppUpdate = vi.fn().mockResolvedValueOnce(answer).mockRejectedValueOnce(new Error('offline'));
  const updates = createUpdateStore({ getAppUpdate }, 'android', '1.9');
  await updates.getState().check();
  expect(updates.getState()).toMatchObject({ current: '1.9', available: true, requiredBy: '2026-09-01' });

  updates.getState().markRequired({ downloadUrl: 'https://store/new' });
  expect(await updates.getState().check()).toBeNull();
  expect(updates.getState()).toMatchObject({
    required: true,
    requiredBy: null,
    minVersion: '1.8',
    downloadUrl: 'https://store/new',
  });
});
