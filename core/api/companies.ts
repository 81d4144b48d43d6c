/*
 * Translates between the snake_case JSON of the service and the camelCase objects of the app, for
 * three levels of data: an organisation has companies, and a company has branches. Each call
 * builds a path and a body, sends them with the shared `client`, and passes the answer through
 * `toOrg`, `toCompany` or `toBranch`, so no wire field name gets past these functions. Nothing is
 * cached here, and errors of the client go on to the caller.
 */
import { apiPath } from './apiPath';
import type { ApiClient } from './client';

export interface Org {
  readonly id: string;
  readonly name: string;
}

/**
 * Copies the two known fields only, so that further fields in an answer don't leak into the app's
 * objects.
 */
export const toOrg = ({ id, name }: Org): Org => ({ id, name });

export type GstRegistration = 'regular' | 'composition' | 'unregistered';

export interface ApiCompany {
  readonly id: string;
  readonly orgId: string;
  readonly name: string;
  readonly stateCode: string;
  readonly baseCurrency: string;
  readonly gstRegistration: GstRegistration;
  readonly gstin?: string;
}

interface WireCompany {
  readonly id: string;
  readonly org_id: string;
  readonly name: string;
  readonly state_code: string;
  readonly base_currency: string;
  readonly gst_registration: GstRegistration;
  readonly gstin?: string | null;
}

/**
 * A `gstin` of null or undefined leaves the key out altogether, since `ApiCompany` has no null
 * there. An empty string is kept.
 */
export const toCompany = (wire: WireCompany): ApiCompany => ({
  id: wire.id,
  orgId: wire.org_id,
  name: wire.name,
  stateCode: wire.state_code,
  baseCurrency: wire.base_currency,
  gstRegistration: wire.gst_registration,
  ...(wire.gstin == null ? {} : { gstin: wire.gstin }),
});

export interface ApiBranch {
  readonly id: string;
  readonly companyId: string;
  readonly name: string;
  readonly isDefault: boolean;
  readonly code?: string | null;
}

interface WireBranch {
  readonly id: string;
  readonly company_id: string;
  readonly name: string;
  readonly is_default: boolean;
  readonly code?: string | null;
}

/**
 * Unlike `gstin` in `toCompany`, a `code` of null is kept as null. Only an absent code leaves the
 * key out.
 */
export const toBranch = (wire: WireBranch): ApiBranch => ({
  id: wire.id,
  companyId: wire.company_id,
  name: wire.name,
  isDefault: wire.is_default,
  ...(wire.code === undefined ? {} : { code: wire.code }),
});

interface NewCompany {
  readonly name: string;
  readonly stateCode: string;
  readonly gstRegistration: GstRegistration;
  readonly gstin?: string;
  readonly baseCurrency?: string;
}

/**
 * The state code and the base currency can be set only in `createCompany`.
 */
type CompanyChanges = Partial<Pick<NewCompany, 'name' | 'gstin' | 'gstRegistration'>>;

/** Calls for organisations, companies and branches. */
export const companyCalls = (client: ApiClient) => ({
  async listOrgs() {
    return (await client.request<Org[]>({ method: 'GET', path: '/v1/orgs' })).map(toOrg);
  },

  async createOrg(name: string) {
    return toOrg(await client.request<Org>({ method: 'POST', path: '/v1/orgs', body: { name } }));
  },

  async listCompanies(orgId: string) {
    const companies = await client.request<WireCompany[]>({
      method: 'GET',
      path: apiPath`/v1/orgs/${orgId}/companies`,
    });
    return companies.map(toCompany);
  },

  async createCompany(orgId: string, company: NewCompany) {
    // `||` turns an empty GSTIN from a form into undefined, and JSON drops such a field: `gstin:
    // ''` is not sent.
    const body = {
      name: company.name,
      state_code: company.stateCode,
      gst_registration: company.gstRegistration,
      gstin: company.gstin || undefined,
      base_currency: company.baseCurrency ?? 'INR',
    };
    return toCompany(await client.request({ method: 'POST', path: apiPath`/v1/orgs/${orgId}/companies`, body }));
  },

  async updateCompany(companyId: string, { name, gstin, gstRegistration }: CompanyChanges) {
    // Fields that the caller left out are undefined and vanish from the JSON, so the PATCH names
    // just the changed ones. An empty `gstin` is sent as it is.
    const body = { name, gstin, gst_registration: gstRegistration };
    return toCompany(await client.request({ method: 'PATCH', path: apiPath`/v1/companies/${companyId}`, body }));
  },

  async listBranches(companyId: string) {
    const call = { method: 'GET', path: apiPath`/v1/companies/${companyId}/branches` } as const;
    return (await client.request<WireBranch[]>(call)).map(toBranch);
  },
});
