import { recordActivity } from '../activity/activity';
import { userOf } from '../auth/sessions';
import type { TestShop } from './testShop';

type Answer = (call: string, served: () => Promise<Response>) => Promise<Response>;

/** The network between a member's app and the shop's service. A test sees what goes over it, and can step in. */
export function testLine({ service, store, companyId, token: owner }: TestShop, token = owner) {
  const userId = userOf(store, token)?.id ?? '';
  const line = {
    userId,
    calls: [] as string[],
    answer: ((_, served) => served()) as Answer,
    async fetch(url: string, init: RequestInit = {}) {
      const call = `${init.method} ${url.split(`/companies/${companyId}/`)[1]}`;
      line.calls.push(call);
      const headers = { ...init.headers, Authorization: `Bearer ${token}` };
      return line.answer(call, async () => service.app.request(url, { ...init, headers }));
    },
    /** Writes an entry of this member into the log. */
    log: (label: string, action = 'item.create') =>
      recordActivity(store, { companyId, userId, action, table: 'items', rowId: 'pen', after: { label } }),
  };
  return line;
}
