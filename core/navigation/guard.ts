import type { SessionState } from '../session/session';
import { paths } from './paths';

const signInPages: readonly string[] = [paths.login, paths.signup, paths.forgotPassword];

let pendingInvite: string | null = null;

/** Remembers an invitation that was opened before its user has signed in. */
export function inviteAfterSignIn(token: string) {
  pendingInvite = token;
}

/**
 * Where the app has to go instead of this path; null to stay. Ask once for every change of path or session, outside of
 * rendering: the invitation that waits for a sign-in is forgotten when its page is reached.
 */
export function guardRedirect(
  { status, hasCompany }: { readonly status: SessionState['status']; readonly hasCompany: boolean },
  pathname: string,
): string | null {
  if (status === 'loading' || pathname === paths.resetPassword) return null;
  if (pathname.startsWith(paths.invite(''))) {
    pendingInvite = null;
    return null;
  }
  const signingIn = signInPages.includes(pathname);
  if (status === 'signedOut') return signingIn ? null : paths.login;
  if (signingIn) return pendingInvite === null ? paths.dashboard : paths.invite(pendingInvite);
  return hasCompany || pathname.startsWith(paths.companies) ? null : paths.companies;
}
