import { Hono } from 'hono';
import * as v from 'valibot';
import { type RejectionReason, rejectionReasons } from '@/data/rejections/reasons';
import { Perm } from '@/domain/company/permissions';
import { assertOwnDevice, requireUser } from '../auth/sessions';
import { readBody } from '../http/body';
import { Problem } from '../http/problem';
import { handOver, noteDevice } from '../numbering/numberingDevices';
import type { Store } from '../store/store';
import { membershipOrProblem } from '../team/membership';
import { acceptForgotten, forgottenAfter } from './forgotten';
import { receiveUpload, type UploadListener } from './receive';
import { issueSyncToken } from './syncTokens';
import { changesOf, maxUploadBytes, UploadBody } from './uploadBody';

const TokenBody = v.object({
  company_id: v.string(),
  device_id: v.pipe(v.string(), v.minLength(1)),
  /** Id of the last operation that the device has received. */
  position: v.optional(v.pipe(v.number(), v.safeInteger()), 0),
});

const RefuseNext = v.object({ device_id: v.string(), reason: v.picklist(rejectionReasons) });

const seenOpOf = (header = '') => (/^\d{1,15}$/.test(header) ? Number(header) : null);

/**
 * The routes below `/v1/sync`, e.g. for uploads. The routes that the sync client calls have other paths, and are in
 * `clientRoutes.ts`.
 */
export function syncApiRoutes(store: Store, listeners: readonly UploadListener[] = [], inTest = false) {
  const app = new Hono();
  const signedIn = requireUser(store);
  const toRefuse = new Map<string, RejectionReason>();

  app.post('/token', signedIn, async (c) => {
    const { company_id: companyId, device_id: deviceId, position } = await readBody(c, TokenBody);
    const member = membershipOrProblem(store, companyId, c.var.user.id);
    assertOwnDevice(c.var.user, deviceId);
    const forgottenOp = forgottenAfter(store, companyId, position);
    if (forgottenOp !== null) {
      // Only the owner may upload the data that the service lacks. Other members get an error: their devices would
      // otherwise send this data again and again, and be refused each time.
      if (member.permissions.has(Perm.companyManage)) return c.json({ forgotten_after: forgottenOp });
      const detail = 'This device knows more than the service. The owner has to sign in on it.';
      throw new Problem(403, 'BOOKS_BEHIND', detail);
    }
    const token = issueSyncToken(store, c.var.user, { companyId, deviceId });
    noteDevice(store, { companyId, deviceId, userId: c.var.user.id }, { billed: false });
    // The address at which the device has reached this service. "localhost" would be wrong for a phone.
    return c.json({ ...token, powersync_url: new URL(c.req.url).origin });
  });

  /**
   * After an older backup was restored, a device uploads the rows that the backup lacks. They skip the rules of
   * `/upload`, which would refuse a record that arrives together with its later changes.
   */
  app.post('/give-back', signedIn, async (c) => {
    const companyId = c.req.header('X-Company-Id') ?? '';
    const member = membershipOrProblem(store, companyId, c.var.user.id, Perm.companyManage);
    // Somebody may have restored a backup that is months old, so a device may have much to upload.
    const body = await readBody(c, UploadBody, { maxBytes: 2 * maxUploadBytes });
    assertOwnDevice(c.var.user, body.device_id);
    const sender = { ...member, deviceId: body.device_id, seenOp: seenOpOf(c.req.header('X-Synced-Through')) };
    const rows = changesOf(store, companyId, body, new Set()).filter(({ op }) => op === 'PUT');
    store.transaction(() => acceptForgotten(store, sender, rows));
    return c.body(null, 204);
  });

  app.post('/upload', signedIn, async (c) => {
    const companyId = c.req.header('X-Company-Id') ?? '';
    membershipOrProblem(store, companyId, c.var.user.id);
    const body = await readBody(c, UploadBody, { maxBytes: maxUploadBytes });
    assertOwnDevice(c.var.user, body.device_id);
    // Check again: the member may have been removed while a large upload arrived.
    const member = membershipOrProblem(store, companyId, c.var.user.id);
    const device = { companyId, deviceId: body.device_id, userId: member.userId };
    if (body.ops.length === 0) {
      handOver(store, device);
      return c.json({ applied: 0, rejected: 0 });
    }
    const key = `${companyId} ${body.device_id}`;
    const refuse = toRefuse.get(key);
    toRefuse.delete(key);
    const seenOp = seenOpOf(c.req.header('X-Synced-Through'));
    if (forgottenAfter(store, companyId, seenOp ?? 0) !== null) {
      throw new Problem(503, 'BOOKS_BEHIND', 'This device knows more than the service, and gives that back first.');
    }
    const sender = { ...member, deviceId: body.device_id, seenOp };
    return c.json(receiveUpload(store, sender, body, { listeners, refuse }));
  });

  if (!inTest) return app;

  /** Refuses the next upload of a device, for tests of refusals that are hard to cause. */
  app.post('/refuse-next', signedIn, async (c) => {
    const companyId = c.req.header('X-Company-Id') ?? '';
    membershipOrProblem(store, companyId, c.var.user.id, Perm.companyManage);
    const { device_id: deviceId, reason } = await readBody(c, RefuseNext);
    toRefuse.set(`${companyId} ${deviceId}`, reason);
    return c.body(null, 204);
  });

  return app;
}
