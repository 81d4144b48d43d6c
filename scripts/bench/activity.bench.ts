import { recordActivity } from '@/service/activity/activity';
import { openTestCompany } from '@/service/testing/testCompany';
import { measure } from './measure';

// A filter may take at most three times as long as the unfiltered page, even if its few entries are the oldest of
// 200,000.
const { store, companyId, userId, get } = await openTestCompany();
const log = (by: string, action: string, rowId: string) =>
  recordActivity(store, { companyId, userId: by, action, table: 'items', rowId, after: { label: rowId } });

store.transaction(() => {
  for (let n = 0; n < 3; n++) log('left', 'party.update', 'old');
  for (let n = 0; n < 200_000; n++) {
    if (n % 2 === 0) log(userId, 'sync.document_applied', `bill ${n}`);
    else log('keeper', 'item.update', `item ${n % 1000}`);
  }
});

const filters = {
  'a busy person': `user_id=${userId}`,
  'a person with three old entries': 'user_id=left',
  'a busy kind': 'kind=item',
  'a kind with three old entries': 'kind=party',
  'a busy person in a busy kind that is not theirs': `user_id=${userId}&kind=item`,
  'a record': 'row_id=item+1',
  "one person's part in an old record": `row_id=old&user_id=${userId}`,
};
for (const [name, filter] of Object.entries(filters)) {
  await measure(
    `log of ${name}`,
    () => get(`activity?${filter}`),
    () => get('activity'),
    { runs: 51 },
  );
}
