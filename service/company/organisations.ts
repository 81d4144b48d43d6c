import { Hono } from 'hono';
import { v7 } from 'uuid';
import * as v from 'valibot';
import { firmLimits } from '@/domain/company/firmValidation';
import { Perm } from '@/domain/company/permissions';
import { validateGstin } from '@/domain/gst/gstin';
import { registrationOf } from '@/domain/gst/gstTerms';
import { isGstStateCode } from '@/domain/gst/stateCodes';
import { recordActivity } from '../activity/activity';
import { requireUser } from '../auth/sessions';
import { readBody } from '../http/body';
import { Problem } from '../http/problem';
import { type CompanyRow, readRow, readRows, writeRows } from '../store/companyRows';
import type { Store } from '../store/store';
import { requireMember } from '../team/membership';
import { companyRows } from './seed/company';

export const openOrganisations = (store: Store) =>
  store.migrate('organisations', [
    `CREATE TABLE organisations (
      id TEXT PRIMARY KEY,
      name TEXT NOT NULL,
      owner_id TEXT NOT NULL,
      created_at TEXT NOT NULL
    ) STRICT;
    CREATE INDEX organisations_owner ON organisations (owner_id);`,
  ]);

const Name = v.pipe(v.string(), v.trim(), v.minLength(1), v.maxLength(firmLimits.name));
const Gstin = v.pipe(v.string(), v.trim(), v.toUpperCase());
const Registration = v.picklist(['regular', 'composition', 'unregistered']);

const NewOrganisation = v.object({ name: Name });
const NewCompany = v.object({
  name: Name,
  state_code: v.pipe(v.string(), v.check(isGstStateCode, 'No GST state code')),
  gst_registration: Registration,
  gstin: v.optional(v.nullable(Gstin)),
  base_currency: v.optional(v.picklist(['INR']), 'INR'),
});
const CompanyChanges = v.partial(v.object({ name: Name, gstin: v.nullable(Gstin), gst_registration: Registration }));

interface Organisation {
  readonly id: string;
  readonly name: string;
}

/** Organisations, and the companies in them. */
export function organisationRoutes(store: Store) {
  const app = new Hono();
  const signedIn = requireUser(store);

  const logChange = (companyId: string, userId: string, verb: 'create' | 'update', name: string) =>
    recordActivity(store, {
      companyId,
      userId,
      action: `company.${verb}`,
      table: 'companies',
      rowId: companyId,
      after: { label: name },
    });

  // Only organisations that the user owns: the app creates a user's next company in the first of them.
  app.get('/orgs', signedIn, (c) => {
    const sql = 'SELECT id, name FROM organisations WHERE owner_id = ? ORDER BY created_at, id';
    return c.json(store.all<Organisation>(sql, c.var.user.id));
  });

  app.post('/orgs', signedIn, async (c) => {
    const { name } = await readBody(c, NewOrganisation);
    const id = v7();
    const now = new Date().toISOString();
    store.run('INSERT INTO organisations VALUES (?, ?, ?, ?)', id, name, c.var.user.id, now);
    return c.json({ id, name }, 201);
  });

  // The name of the organisation that a host name belongs to. Always null: all organisations share one address here.
  app.get('/site', (c) => c.json({ org_name: null }));

  const organisationOf = (id: string, userId: string) => {
    const sql = 'SELECT id FROM organisations WHERE id = ? AND owner_id = ?';
    if (!store.get(sql, id, userId)) throw new Problem(403, 'PERMISSION_DENIED', 'This organisation is not yours.');
    return id;
  };

  app.get('/orgs/:org/companies', signedIn, (c) => {
    const org = organisationOf(c.req.param('org'), c.var.user.id);
    const sql = `SELECT row_id AS id FROM company_rows WHERE name = 'companies' AND data ->> 'org_id' = ? ORDER BY row_id`;
    return c.json(store.all<{ id: string }>(sql, org).map(({ id }) => wireCompany(store, id)));
  });

  app.post('/orgs/:org/companies', signedIn, async (c) => {
    const orgId = organisationOf(c.req.param('org'), c.var.user.id);
    const body = await readBody(c, NewCompany);
    const { name, state_code: stateCode, gst_registration: gstRegistration, base_currency: baseCurrency } = body;
    const gstin = gstRegistration === 'unregistered' ? '' : (body.gstin ?? '');
    assertGstin(gstin, stateCode);
    const id = v7();
    const ownerId = c.var.user.id;
    const company = { id, orgId, ownerId, name, stateCode, gstRegistration, gstin, baseCurrency };
    store.transaction(() => {
      writeRows(store, id, companyRows(company));
      logChange(id, ownerId, 'create', name);
    });
    return c.json(wireCompany(store, id), 201);
  });

  app.patch('/companies/:company', requireMember(store, Perm.companyManage), async (c) => {
    const { companyId, userId } = c.var.member;
    const { name, gstin, gst_registration: registration } = await readBody(c, CompanyChanges);
    const firm = defaultFirm(store, companyId);
    const taxes = {
      ...(gstin !== undefined && { gstin: gstin ?? '' }),
      ...(registration && { gst_registration: registration }),
      ...(registration === 'unregistered' && { gstin: '' }),
    };
    assertGstin(taxes.gstin ?? '', `${firm?.data.state_code ?? ''}`);
    store.transaction(() => {
      writeRows(store, companyId, [
        ...(name ? [{ table: 'companies', id: companyId, data: { name } } as const] : []),
        ...(firm && Object.keys(taxes).length > 0 ? [{ ...firm, data: taxes }] : []),
        ...(registration ? otherFirmsUnder(registration, readRows(store, companyId, 'firms'), firm) : []),
      ]);
      logChange(companyId, userId, 'update', `${readRow(store, companyId, 'companies', companyId)?.name}`);
    });
    return c.json(wireCompany(store, companyId));
  });

  app.get('/companies/:company/branches', requireMember(store), (c) => {
    const branches = readRows(store, c.var.member.companyId, 'branches').filter(({ data }) => !data.deleted_at);
    return c.json(
      branches.map(({ id, data }) => ({
        id,
        company_id: c.var.member.companyId,
        name: data.name,
        is_default: data.is_default === 1,
        code: data.code,
      })),
    );
  });

  return app;
}

function assertGstin(gstin: string, stateCode: string): void {
  const problem = gstin && validateGstin(gstin, stateCode);
  if (!problem) return;
  const errors = [{ field: 'gstin', message: problem }];
  throw new Problem(422, 'VALIDATION_FAILED', 'This GSTIN is not valid.', { errors });
}

/**
 * Returns the changes that give the GST scheme `registration` to all firms besides `main`: the composition scheme
 * applies to all registrations of a business, or to none. Returns no changes for "unregistered".
 */
function otherFirmsUnder(registration: string, firms: readonly CompanyRow[], main: CompanyRow | undefined) {
  if (registration === 'unregistered') return [];
  return firms
    .filter(({ id, data }) => id !== main?.id && !data.deleted_at && data.gst_registration !== registration)
    .map((firm) => ({ ...firm, data: { gst_registration: registration } }));
}

/** The default firm. The API shows a company with the GSTIN and state of this firm. */
function defaultFirm(store: Store, companyId: string): CompanyRow | undefined {
  const firms = readRows(store, companyId, 'firms').filter(({ data }) => data.is_default === 1);
  return firms.sort((a, b) => (`${a.data.created_at} ${a.id}` < `${b.data.created_at} ${b.id}` ? -1 : 1))[0];
}

function wireCompany(store: Store, id: string) {
  const company = readRow(store, id, 'companies', id);
  const firm = defaultFirm(store, id)?.data;
  return {
    id,
    org_id: company?.org_id,
    name: company?.name,
    state_code: firm?.state_code ?? '',
    base_currency: company?.base_currency,
    gst_registration: registrationOf(`${firm?.gstin ?? ''}`, `${firm?.gst_registration}`),
    gstin: firm?.gstin || null,
  };
}
