import { Hono } from 'hono';
import * as v from 'valibot';
import { askerAddress } from '../http/askerAddress';
import { readBody } from '../http/body';
import { Problem } from '../http/problem';
import { readmitDevice } from '../numbering/numberingDevices';
import type { Store } from '../store/store';
import { membershipsOf } from '../team/membership';
import { passwordFits } from './passwords';
import { askerOf, rememberPlace } from './places';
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

  function signInOn(userId: string, device: v.InferOutput<typeof Device>, address: string) {
    rememberPlace(store, userId, { address, deviceId: device.device_id });
    readmitDevice(store, userId, device.device_id);
    return startSession(store, userId, device);
  }

  app.post('/signup', async (c) => {
    if (!isSignupOpen()) throw new Problem(403, 'SIGNUP_CLOSED', 'Accounts are created for you here.');
    const { device, account_type: accountType, ...user } = await readBody(c, SignUp);
    const address = askerAddress(c);
    const id = await createUser(store, { ...user, accountType, queue: address });
    return c.json(signInOn(id, device, address));
  });

  app.post('/login', async (c) => {
    const { email, password, device } = await readBody(c, Login);
    const address = askerAddress(c);
    const asker = askerOf(store, email, { address, deviceId: device.device_id });
    const tries = `login ${asker.tries}`;
    countTry(store, tries, new Problem(423, 'ACCOUNT_LOCKED', 'Too many wrong passwords.'));
    const user = userByEmail(store, email);
    const isRight = await passwordFits(password, user?.password, asker.queue);
    // The password may have been changed during this check. The change has ended all sessions, so a sign-in with the
    // old password must not start a new one.
    if (!user || !isRight || userByEmail(store, email)?.password !== user.password) {
      throw new Problem(401, 'INVALID_CREDENTIALS', 'E-mail and password do not match.');
    }
    forgetTries(store, tries);
    return c.json(signInOn(user.id, device, address));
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
    sendResetCode(store, (await readBody(c, Forgot)).email);
    return c.body(null, 204);
  });

  app.post('/password/reset', async (c) => {
    await resetPassword(store, await readBody(c, Reset), { address: askerAddress(c) });
    return c.body(null, 204);
  });

  return app;
}
