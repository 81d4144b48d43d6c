import { userOf } from '../auth/sessions';
import { openTestService } from './testService';

/**
 * A service with one company, and functions that call the routes of this company. They do so as its owner, unless
 * another token is given.
 */
export async function openTestCompany() {
  const service = openTestService();
  const token = service.signUp('asha@example.in');
  const org = (await service.call('POST', '/orgs', { token, body: { name: 'Asha' } })).body.id;
  const body = { name: 'Asha Stores', state_code: '27', gst_registration: 'unregistered' };
  const companyId: string = (await service.call('POST', `/orgs/${org}/companies`, { token, body })).body.id;

  const path = (below: string) => `/companies/${companyId}/${below}`;
  return {
    service,
    store: service.store,
    token,
    companyId,
    userId: userOf(service.store, token)?.id ?? '',
    get: (below: string, as = token) => service.call('GET', path(below), { token: as }),
    post: (below: string, body?: unknown, as = token) => service.call('POST', path(below), { token: as, body }),
    patch: (below: string, body: unknown, as = token) => service.call('PATCH', path(below), { token: as, body }),
    remove: (below: string, as = token) => service.call('DELETE', path(below), { token: as }),
  };
}
