import { expect, test } from 'vitest';
import { syncRules } from './syncRules';

test('the rules for a PowerSync service name every column that the app syncs', async () => {
  await expect(syncRules()).toMatchFileSnapshot('sync-rules.yaml');
});
