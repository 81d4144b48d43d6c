/*
 * Tests where the guard sends a session from a given path. The table covers calls without a stored
 * invitation; the last test follows one through the sign-in. The invitation is kept in the guard's
 * module, so the order of calls matters.
 */
import { expect, test } from 'vitest';
import { guardRedirect, inviteAfterSignIn } from './guard';

const loading = { status: 'loading', hasCompany: false } as const;
const signedOut = { status: 'signedOut', hasCompany: false } as const;
const withoutCompany = { status: 'signedIn', hasCompany: false } as const;
const signedIn = { status: 'signedIn', hasCompany: true } as const;

test.each([
  [loading, '/login', null],
  [loading, '/sales', null],
  [signedOut, '/login', null],
  [signedOut, '/signup', null],
  [signedOut, '/forgot-password', null],
  [signedOut, '/reset-password', null],
  [signedOut, '/invite/t1', null],
  [signedOut, '/', '/login'],
  [signedOut, '/invite', '/login'],
  [withoutCompany, '/companies/new', null],
  [withoutCompany, '/sales', '/companies'],
  [withoutCompany, '/reset-password', null],
  [withoutCompany, '/login', '/'],
  [signedIn, '/sales', null],
  [signedIn, '/signup', '/'],
])('%o at %s goes to %s', (session, pathname, target) => {
  expect(guardRedirect(session, pathname)).toBe(target);
});

test('an invitation is stored until the sign-in, and opened once', () => {
  inviteAfterSignIn('t1');
  expect(guardRedirect(signedOut, '/signup')).toBeNull();
  // Redirecting doesn't clear the invitation. Only arriving at an invite path does, as the next
  // call shows.
  expect(guardRedirect(withoutCompany, '/signup')).toBe('/invite/t1');
  expect(guardRedirect(withoutCompany, '/invite/t1')).toBeNull();
  // With the invitation used up, the sign-in page leads to the dashboard again.
  expect(guardRedirect(signedIn, '/login')).toBe('/');
});
