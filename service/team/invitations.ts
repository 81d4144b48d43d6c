/*
 * Lets managers invite an email address to a company, and lets the user with that address join
 * through a link. Creating or resending makes a random token for the link, while the table keeps
 * just its hash, so a link is looked up by hashing its token again. A row starts as "open" and
 * ends as "accepted" or "cancelled"; running out of time is no state, but a comparison with
 * expires_ms. Manager routes find a row by company and id, link routes by the hash. Accepting
 * passes the stored role on to addMember.
 */
import { randomBytes } from 'node:crypto';
import { type Context, Hono } from 'hono';
import { v7 } from 'uuid';
import * as v from 'valibot';
import { Perm } from '@/domain/company/permissions';
import { recordActivity } from '../activity/activity';
import { hashToken } from '../auth/hashToken';
import { requireUser } from '../auth/sessions';
import { Email, userByEmail } from '../auth/users';
import { readBody } from '../http/body';
import { Problem } from '../http/problem';
import { openableElsewhere } from '../http/sharedAddress';
import { readRow } from '../store/companyRows';
import type { Store } from '../store/store';
import { addMember, alreadyMember, memberRow, wireMember } from './members';
import { requireMember } from './membership';
import { RoleChoice, roleColumns } from './roles';

/**
 * The insert in invite() gives its values by position, so a column that is added or moved here
 * must be added or moved there too.
 */
export const openInvitations = (store: Store) =>
  store.migrate('invitations', [
    `CREATE TABLE invitations (
      id TEXT PRIMARY KEY,
      company_id TEXT NOT NULL,
      email TEXT NOT NULL,
      role TEXT NOT NULL,
      custom_role_id TEXT,
      /** Of the token in the latest link. */
      hash TEXT NOT NULL UNIQUE,
      /** "open", "accepted" or "cancelled". */
      state TEXT NOT NULL,
      created_at TEXT NOT NULL,
      expires_ms INTEGER NOT NULL
    ) STRICT;
    CREATE INDEX invitations_company ON invitations (company_id, email);`,
  ]);

/**
 * The fields carry the column names, because the queries select * and cast the result to this
 * type. The hash column is left out on purpose of the type, although the rows do contain it.
 */
interface InvitationRow {
  readonly id: string;
  readonly company_id: string;
  readonly email: string;
  readonly role: string;
  readonly custom_role_id: string | null;
  readonly state: string;
  readonly created_at: string;
  readonly expires_ms: number;
}

/**
 * Seven days, which is 604,800,000 ms. Both a new and a resent invitation get this span, counted
 * from the moment of the request.
 */
const lifeMs = 7 * 24 * 3600_000;

interface NewInvitation extends RoleChoice {
  readonly companyId: string;
  readonly email: string;
}

/**
 * Creates an invitation, and gives its id and the token of its link. An open invitation to the same address is
 * cancelled.
 */
function invite(store: Store, { companyId, email, ...choice }: NewInvitation): { id: string; token: string } {
  const id = v7();
  // 24 bytes become 32 characters of base64url, which need no escaping in the path of a link. The
  // token leaves this function only in the result, since the row gets its hash.
  const token = randomBytes(24).toString('base64url');
  store.transaction(() => {
    // Checks the role first, so an unknown role or the owner's role ends in a 422 before any row
    // is touched.
    const { role, custom_role_id } = roleColumns(store, companyId, choice);
    const known = userByEmail(store, email);
    // A known user without a membership passes, since an address that has a login can join only by
    // invitation.
    if (known && memberRow(store, companyId, known.id)) throw alreadyMember();
    // Keeps at most one open invitation per company and address. It must run before the insert, or
    // it would cancel the new row as well.
    const end = "UPDATE invitations SET state = 'cancelled' WHERE company_id = ? AND email = ? AND state = 'open'";
    store.run(end, companyId, email);
    const sql = "INSERT INTO invitations VALUES (?, ?, ?, ?, ?, ?, 'open', ?, ?)";
    const now = Date.now();
    const createdAt = new Date(now).toISOString();
    store.run(sql, id, companyId, email, role, custom_role_id, hashToken(token), createdAt, now + lifeMs);
  });
  return { id, token };
}

/** The routes to manage a company's invitations, and to read and accept one through its link. */
export function invitationRoutes(store: Store) {
  const app = new Hono();
  const signedIn = requireUser(store);
  const manager = requireMember(store, Perm.membersManage);

  app.get('/companies/:company/invitations', manager, (c) => {
    // Invitations whose time has run out are listed too, because their state is still "open". A
    // manager can resend or cancel them from here.
    const sql = "SELECT * FROM invitations WHERE company_id = ? AND state = 'open' ORDER BY created_at, id";
    return c.json(store.all<InvitationRow>(sql, c.var.member.companyId).map(wireInvitation));
  });

  app.post('/companies/:company/invitations', manager, async (c) => {
    const { companyId, userId } = c.var.member;
    const body = await readBody(c, v.object({ email: Email, ...RoleChoice.entries }));
    const { id, token } = invite(store, { companyId, ...body });
    const { email, ...choice } = body;
    const about = { companyId, userId, table: 'invitations', rowId: id };
    recordActivity(store, { ...about, action: 'member.invite', after: { email, ...choice } });
    tellLink(store, c, email, token);
    // Reads the row back, so the answer shows the stored role columns and dates and not the body
    // of the request.
    return c.json(wireInvitation(openInvitation(store, companyId, id)), 201);
  });

  // Renews the invitation in place: id, role and state stay, while the hash and the end are
  // replaced. The former link then matches no row and gets a 404. An invitation that ran out
  // becomes usable again, since openInvitation looks at the state and not at the time.
  app.post('/companies/:company/invitations/:invitation/resend', manager, (c) => {
    const { companyId, userId } = c.var.member;
    const { id, email } = openInvitation(store, companyId, c.req.param('invitation'));
    const token = randomBytes(24).toString('base64url');
    const renew = 'UPDATE invitations SET hash = ?, expires_ms = ? WHERE id = ?';
    store.run(renew, hashToken(token), Date.now() + lifeMs, id);
    const about = { companyId, userId, table: 'invitations', rowId: id };
    recordActivity(store, { ...about, action: 'member.invite_resend', after: { email } });
    tellLink(store, c, email, token);
    return c.json(wireInvitation(openInvitation(store, companyId, id)));
  });

  app.delete('/companies/:company/invitations/:invitation', manager, (c) => {
    const { companyId, userId } = c.var.member;
    const { id, email } = openInvitation(store, companyId, c.req.param('invitation'));
    // The row stays in the table, so its link is still recognised and answers 410 instead of 404.
    store.run("UPDATE invitations SET state = 'cancelled' WHERE id = ?", id);
    const about = { companyId, userId, table: 'invitations', rowId: id };
    recordActivity(store, { ...about, action: 'member.invite_revoke', after: { email } });
    return c.body(null, 204);
  });

  // Needs no sign-in, so the invited person can see the company and the role before having a
  // login. The token in the path is what gives access.
  app.get('/invitations/:token', (c) => {
    const invitation = invitationOfLink(store, c.req.param('token'));
    assertOpen(invitation);
    const { company_id, email, role, custom_role_id, expires_ms } = invitation;
    return c.json({
      company_name: readRow(store, company_id, 'companies', company_id)?.name,
      email,
      role,
      expires_at: new Date(expires_ms).toISOString(),
      role_name: custom_role_id && readRow(store, company_id, 'roles', custom_role_id)?.name,
    });
  });

  // The checks and both writes share one transaction, so the membership and the state "accepted"
  // belong together. The order decides which error comes first: a wrong address gets 403, a member
  // gets 409 from addMember, and only then does an ended invitation get 410.
  app.post('/invitations/:token/accept', signedIn, (c) => {
    const { id: userId, email } = c.var.user;
    const companyId = store.transaction(() => {
      const invitation = invitationOfLink(store, c.req.param('token'));
      const { id, company_id, role, custom_role_id } = invitation;
      // Holding the link is not enough: the signed-in user must have the invited address, compared
      // exactly as stored.
      if (invitation.email !== email) {
        throw new Problem(403, 'INVITATION_EMAIL_MISMATCH', `This invitation is for ${invitation.email}.`);
      }
      // Somebody who accepts twice gets the error "already a member", and not "expired".
      if (!memberRow(store, company_id, userId)) assertOpen(invitation);
      // The stored role is checked again in roleColumns, as the invitation may have been written
      // days earlier.
      addMember(store, company_id, userId, { role, custom_role_id });
      store.run("UPDATE invitations SET state = 'accepted' WHERE id = ?", id);
      const about = { companyId: company_id, userId, table: 'company_members', rowId: userId };
      recordActivity(store, { ...about, action: 'member.accept', after: { email, role, custom_role_id } });
      return company_id;
    });
    return c.json(wireMember(store, companyId, userId));
  });

  return app;
}

/** Prints the link in the log: this service sends no mail, so the person who runs it passes the link on. */
function tellLink(store: Store, c: Context, email: string, token: string): void {
  const link = openableElsewhere(store, new URL(`/invite/${token}`, c.req.url).href);
  console.log(`The invitation of ${email}: ${link}`);
}

/**
 * The company is part of the condition, so a manager cannot reach another company's invitation by
 * its id. Accepted and cancelled ones get the same 404.
 */
function openInvitation(store: Store, companyId: string, id: string): InvitationRow {
  const sql = "SELECT * FROM invitations WHERE company_id = ? AND id = ? AND state = 'open'";
  const invitation = store.get<InvitationRow>(sql, companyId, id);
  if (!invitation) throw new Problem(404, 'INVITATION_NOT_FOUND', 'There is no such invitation.');
  return invitation;
}

/**
 * Finds the invitation in any state, which lets the callers tell an ended link (410) from an
 * unknown one (404).
 */
function invitationOfLink(store: Store, token: string): InvitationRow {
  const invitation = store.get<InvitationRow>('SELECT * FROM invitations WHERE hash = ?', hashToken(token));
  if (!invitation) throw new Problem(404, 'INVITATION_NOT_FOUND', 'No invitation has this link.');
  return invitation;
}

/**
 * The last millisecond still counts: with expires_ms 1000 the invitation is open at 1000 and ended
 * at 1001.
 */
function assertOpen({ state, expires_ms }: InvitationRow): void {
  if (state !== 'open' || expires_ms < Date.now()) {
    throw new Problem(410, 'INVITATION_EXPIRED', 'This invitation has ended.');
  }
}

/**
 * Picks the fields one by one, because the row from the database also holds the hash of the token.
 */
const wireInvitation = ({ id, email, role, custom_role_id, created_at, expires_ms }: InvitationRow) => ({
  id,
  email,
  role,
  custom_role_id,
  created_at,
  expires_at: new Date(expires_ms).toISOString(),
});
