// @vitest-environment happy-dom
import { act, cleanup, renderHook, waitFor } from '@testing-library/react';
import { createElement, type ReactNode } from 'react';
import { afterEach, expect, test, vi } from 'vitest';
import { useSession } from '../app/accessors';
import { CoreProvider } from '../app/context';
import { useInvitation } from './invitation';
import '../messages/messages';
import { fakeService, memoryStore, reply, testPlatform } from '../testing';

afterEach(cleanup);

type Answers = Parameters<typeof fakeService>[0];

const preview = { company_name: 'Asha Stores', email: 'Bina@shop.in', role: 'biller', expires_at: '2026-06-15' };
const link = 'GET /v1/invitations/t1';
const meOf =
  (email: string, companies: readonly string[] = []) =>
  () =>
    reply(200, {
      user: { id: email, email, name: 'Bina', account_type: 'seller' },
      memberships: companies.map((name, n) => ({
        org_id: 'o',
        company_id: `c${n}`,
        company_name: name,
        role: 'biller',
      })),
    });

/** Opens the page of the invitation "t1", and waits until everything is loaded. */
async function open(answers: Answers, signedIn = true) {
  const service = fakeService(answers);
  const secureStore = memoryStore(signedIn ? { access_token: 'a', refresh_token: 'r' } : {});
  const platform = testPlatform({ fetch: service.fetch, secureStore });
  const wrapper = ({ children }: { children: ReactNode }) => createElement(CoreProvider, { platform }, children);
  const onJoined = vi.fn();
  const page = () => ({ ...useInvitation('t1', { onJoined }), session: useSession((session) => session) });
  const { result } = renderHook(page, { wrapper });
  await waitFor(() => {
    const { state, session } = result.current;
    expect([state.kind, session.status]).not.toContain('loading');
  });
  return { page: result, onJoined, calls: service.calls };
}

const problem = (status: number, code: string) => () => reply(status, { status, code });

test.each<[Answers, object]>([
  [{ [link]: problem(410, 'INVITATION_EXPIRED') }, { kind: 'invalid', message: 'invite_expired' }],
  [{ [link]: problem(404, 'INVITATION_NOT_FOUND') }, { kind: 'invalid', message: 'invite_notFound' }],
  [{}, { kind: 'invalid', message: 'err_network' }],
  [{ [link]: () => reply(200, preview) }, { kind: 'signedOut', companyName: 'Asha Stores', roleLabel: 'Biller' }],
  [
    { [link]: () => reply(200, { ...preview, role: 'custom', role_name: 'Counter' }) },
    { kind: 'signedOut', roleLabel: 'Counter' },
  ],
  [{ [link]: () => reply(200, { ...preview, role: 'custom' }) }, { kind: 'signedOut', roleLabel: 'Custom role' }],
])('%o shows %o', async (answers, expected) => {
  const { page } = await open(answers, false);
  expect(page.current.state).toMatchObject(expected);
});

test('a signed-in user who was not invited is asked to sign out, and stays on the page', async () => {
  const answers: Answers = { [link]: () => reply(200, preview), 'GET /v1/auth/me': meOf('asha@shop.in') };
  const { page } = await open(answers);
  expect(page.current.state).toMatchObject({ kind: 'wrongAccount', signedInAs: 'asha@shop.in', email: 'Bina@shop.in' });
  await act(() => page.current.accept());
  expect(page.current.error).toBeNull();
  answers[link] = () => new Promise(() => {});
  await act(() => page.current.session.signOut());
  expect(page.current.state.kind).toBe('signedOut');
});

test('the invited person joins once, however often the profile fails to load after it', async () => {
  const answers: Answers = {
    [link]: () => reply(200, preview),
    'GET /v1/auth/me': meOf('bina@shop.in'),
    'POST /v1/invitations/t1/accept': () => reply(200, { user_id: 'b', company_id: 'c1', role: 'biller' }),
  };
  const { page, onJoined, calls } = await open(answers);
  expect(page.current.state.kind).toBe('ready');
  answers['GET /v1/auth/me'] = problem(503, '');
  await act(() => page.current.accept());
  expect(page.current).toMatchObject({ state: { kind: 'ready' }, busy: false, error: { message: 'err_server' } });

  answers['GET /v1/auth/me'] = meOf('bina@shop.in');
  await act(() => page.current.accept());
  expect(onJoined.mock.calls).toEqual([['c1', 'Asha Stores']]);
  expect(calls().filter((call) => call.endsWith('/accept'))).toHaveLength(1);
});

test('a user who has joined also gets to the company if the answer was lost', async () => {
  const answers: Answers = { [link]: () => reply(200, preview), 'GET /v1/auth/me': meOf('bina@shop.in') };
  const { page, onJoined } = await open(answers);
  await act(() => page.current.accept());
  expect(page.current.error).toMatchObject({ message: 'err_network' });
  answers['POST /v1/invitations/t1/accept'] = problem(409, 'ALREADY_MEMBER');
  await act(() => page.current.accept());
  expect(page.current.error).toMatchObject({ message: 'err_alreadyMember' });
  expect(onJoined).not.toHaveBeenCalled();

  answers['GET /v1/auth/me'] = meOf('bina@shop.in', ['Other shop', 'Asha Stores']);
  await act(() => page.current.accept());
  expect(onJoined.mock.calls).toEqual([['c1', 'Asha Stores']]);
});

test('if the answer was lost and two companies have that name, the user chooses the company', async () => {
  const { page, onJoined } = await open({
    [link]: () => reply(200, preview),
    'GET /v1/auth/me': meOf('bina@shop.in', ['Asha Stores', 'Asha Stores']),
    'POST /v1/invitations/t1/accept': problem(409, 'ALREADY_MEMBER'),
  });
  await act(() => page.current.accept());
  expect(onJoined.mock.calls).toEqual([[null, 'Asha Stores']]);
});
