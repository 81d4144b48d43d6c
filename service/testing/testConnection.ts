import { recordActivity } from '../activity/activity';
import { userOf } from '../auth/sessions';
import type { TestShop } from './testShop';

type Answer = (call: string, served: () => Promise<Response>) => Promise<Response>;

/**
 * The connection between a member's app and the service. It lists the calls, and a test can replace `answer` to delay
 * or change a response.
 */
export function testConnection({ service, store, companyId, token: owner }: TestShop, token = owner) {
  const userId = userOf(store, token)?.id ?? '';
  const connection = {
    userId,
    calls: [] as string[],
    answer: ((_, served) => served()) as Answer,
    async fetch(url: string, init: RequestInit = {}) {
      const call = `${init.method} ${url.split(`/companies/${companyId}/`)[1]}`;
      connection.calls.push(call);
      const headers = { ...init.headers, Authorization: `Bearer ${token}` };
      return connection.answer(call, async () => service.app.request(url, { ...init, headers }));
    },
    /** Writes an entry of this member into the activity log. */
    log: (label: string, action = 'item.create') =>
      recordActivity(store, { companyId, userId, action, table: 'items', rowId: 'pen', after: { label } }),
  };
  return connection;
}
