/*
 * Connects the assistant's HTTP routes with its sessions, credits, settings and turns. Routes
 * under a company's path check the signed-in member, and one of them hands out a session token.
 * The gateway routes then take that token instead, until an outcome closes the session.
 */
import { type Context, Hono } from 'hono';
import * as v from 'valibot';
import { Perm } from '@/domain/company/permissions';
import { readBody } from '../http/body';
import type { Store } from '../store/store';
import { requireMember } from '../team/membership';
import { aiSessionTables, closeGatewaySession, gatewaySessionOf, openGatewaySession } from './aiSessions';
import { aiSettingsOf, aiSettingsSchema, aiSettingsTables, saveAiSettings } from './aiSettings';
import { creditTables, creditUsage } from './credits';
import { answerTurn, turnIdSchema, turnSchema } from './turns';

/**
 * Other keys that the app sends, such as `screen`, are dropped by `v.object`.
 */
const sessionSchema = v.object({ lang: v.optional(v.pipe(v.string(), v.maxLength(16)), 'en') });

const outcomeSchema = v.object({
  turn_id: turnIdSchema,
  outcome: v.picklist(['accepted', 'edited', 'undone', 'abandoned']),
});

export function openAssistant(store: Store): void {
  store.migrate('aiSessions', aiSessionTables);
  store.migrate('aiCredits', creditTables);
  store.migrate('aiSettings', aiSettingsTables);
}

/**
 * The assistant's sessions, credits and settings, and the HTTP routes of its gateway (`/turn` and `/outcome`). The app
 * gets the gateway's address with each session; here it is this service.
 */
export function assistantRoutes(store: Store) {
  const app = new Hono();
  const asker = requireMember(store, Perm.assistantUse);
  const manager = requireMember(store, Perm.settingsManage);
  const path = '/companies/:company/ai';

  app.post(`${path}/sessions`, asker, async (c) => {
    const { lang } = await readBody(c, sessionSchema);
    const { credits_left, credits_left_units } = creditUsage(store, c.var.member.companyId);
    const session = openGatewaySession(store, c.var.user.sessionId, c.var.member, lang);
    return c.json({ ...session, gateway_url: new URL(c.req.url).origin, credits_left, credits_left_units });
  });

  app.get(`${path}/usage`, asker, (c) => c.json(creditUsage(store, c.var.member.companyId)));

  app.get(`${path}/settings`, asker, manager, (c) => c.json(aiSettingsOf(store, c.var.member.companyId)));

  app.put(`${path}/settings`, asker, manager, async (c) => {
    // The body is read and checked before the save starts, so invalid settings leave the stored
    // ones as they were.
    saveAiSettings(store, c.var.member.companyId, await readBody(c, aiSettingsSchema));
    return c.json(aiSettingsOf(store, c.var.member.companyId));
  });

  // These routes have no company in their path and do not use `requireMember`. The company comes
  // from the session, and `gatewaySessionOf` checks the membership.
  const sessionOf = (c: Context) =>
    gatewaySessionOf(store, /^Bearer (.+)$/i.exec(c.req.header('Authorization') ?? '')?.[1] ?? '');

  app.post('/turn', async (c) => {
    // Comes before the body is read, so an unusable session is refused whatever the body contains.
    const session = sessionOf(c);
    return c.json(answerTurn(store, session, await readBody(c, turnSchema)));
  });

  app.post('/outcome', async (c) => {
    const session = sessionOf(c);
    // Only checks the body; the outcome itself is not stored. It must precede the closing, so that
    // an invalid body leaves the session open.
    await readBody(c, outcomeSchema);
    closeGatewaySession(store, session);
    // In units here, whereas `credits_left` of a new session counts whole credits: 99,700,000
    // against "997".
    return c.json({ credits_left: creditUsage(store, session.companyId).credits_left_units });
  });

  return app;
}
