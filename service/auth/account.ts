import { Hono } from 'hono';
import * as v from 'valibot';
import { readBody } from '../http/body';
import { Problem } from '../http/problem';
import type { Store } from '../store/store';
import { membershipsOf } from '../team/membership';
import { passwordFits } from './passwords';
import { resetPassword, sendResetCode } from './resetCodes';
import { endSession, renewSession, requireUser, sessionOfRefreshToken, startSession } from './sessions';
import { countTry, forgetTries } from './tries';
import { createUser, Email, NewPassword, PersonName, userByEmail } from './users';

const Device = v.object({
  device_id: v.string(),
  platform: v.string(),
  name: v.string(),
  app_version: v.optional(v.string()),
});
const SignUp = v.object({
  email: Email,
  password: NewPassword,
  name: PersonName,
  account_type: v.picklist(['seller', 'ca']),
  device: Device,
});
const Login = v.object({ email: Email, password: v.string(), device: Device });
const RefreshToken = v.object({ refresh_token: v.string() });
const Forgot = v.object({ email: Email });
const Reset = v.object({ email: Email, code: v.string(), password: NewPassword });

export const isSignupOpen = () => process.env.KELVARA_SIGNUP !== 'closed';

/** Sign-up, sign-in and everything else below `/v1/auth`. */
export function accountRoutes(store: Store) {
  const app = new Hono();

  app.post('/signup', async (c) => {
    if (!isSignupOpen()) throw new Problem(403, 'SIGNUP_CLOSED', 'Accounts are created for you here.');
    const { device, account_type: accountType, ...user } = await readBody(c, SignUp);
    return c.json(startSession(store, await createUser(store, { ...user, accountType }), device));
  });

  app.post('/login', async (c) => {
    const { email, password, device } = await readBody(c, Login);
    const tries = `login ${email}`;
    countTry(store, tries, new Problem(423, 'ACCOUNT_LOCKED', 'Too many wrong passwords.'));
    const user = userByEmail(store, email);
    const fits = await passwordFits(password, user?.password);
    // A password changed while this one was checked has signed everybody out; this must not sign in after it.
    if (!user || !fits || userByEmail(store, email)?.password !== user.password) {
      throw new Problem(401, 'INVALID_CREDENTIALS', 'E-mail and password do not match.');
    }
    forgetTries(store, tries);
    return c.json(startSession(store, user.id, device));
  });

  app.post('/google', () => {
    throw new Problem(501, 'NOT_AVAILABLE', 'Signing in with Google is not available here.');
  });

  app.post('/refresh', async (c) => c.json(renewSession(store, (await readBody(c, RefreshToken)).refresh_token)));

  app.post('/logout', async (c) => {
    const session = sessionOfRefreshToken(store, (await readBody(c, RefreshToken)).refresh_token);
    if (session) endSession(store, session);
    return c.body(null, 204);
  });

  app.get('/me', requireUser(store), (c) => {
    const { id, email, name, accountType } = c.var.user;
    return c.json({
      user: { id, email, name, account_type: accountType },
      memberships: membershipsOf(store, id),
    });
  });

  app.post('/password/forgot', async (c) => {
    await sendResetCode(store, (await readBody(c, Forgot)).email);
    return c.body(null, 204);
  });

  app.post('/password/reset', async (c) => {
    const { email, code, password } = await readBody(c, Reset);
    await resetPassword(store, email, code, password);
    return c.body(null, 204);
  });

  return app;
}
