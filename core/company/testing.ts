import { QueryClientProvider } from '@tanstack/react-query';
import { createElement, type ReactNode } from 'react';
import { Finalizer } from '@/data/finalizer/finalizer';
import { Hlc } from '@/data/store/clock';
import type { CompanyDatabase, SyncStatus } from '@/data/store/database';
import { openTestCompany, shop } from '@/data/testing/company';
import { CoreContext } from '../app/coreContext';
import { createCoreServices } from '../app/services';
import type { Observable, Platform } from '../device/platform';
import { english } from '../messages/english';
import { createFormatter } from '../messages/formatter';
import { FormatterContext } from '../messages/useT';
import { kelvara } from '../products/kelvara';
import { ProductProvider } from '../products/productProvider';
import { constant, testPlatform } from '../testing';
import { CompanyContext, type CompanyData, type CompanyScope } from './companyContext';
import { LiveQueries } from './liveQueries';
import { createRepos } from './repos';

interface Changes {
  /** Replaces the database of the test shop. */
  readonly db?: CompanyDatabase;
  readonly deviceId?: string;
  readonly platform?: Partial<Platform>;
  readonly role?: string;
  readonly status?: Observable<SyncStatus>;
}

/** The status of an offline device that has all its data, with the given changes. */
export const syncStatus = (changes: Partial<SyncStatus> = {}): SyncStatus => ({
  connected: false,
  connecting: false,
  hasSynced: true,
  dataFlowStatus: {},
  ...changes,
});

/** Opens the test shop, offline and in English. Render the tested code inside `wrapper`. */
export async function openTestScope(changes: Changes = {}) {
  const { platform = {}, role = 'owner', status = constant(syncStatus()), db = await openTestCompany() } = changes;
  const { companyId, orgId, userId } = shop;
  const { deviceId = shop.deviceId } = changes;
  const hlc = new Hlc(deviceId);
  const membership = { orgId, companyId, companyName: 'Test shop', role };
  const data: CompanyData = {
    db,
    membership,
    companyId,
    orgId,
    deviceId,
    hlc,
    finalizer: new Finalizer({ db, hlc, deviceId, userId }),
    repos: createRepos(db, hlc, deviceId),
  };
  const scope: CompanyScope = { data, queries: new LiveQueries(db), status };
  const core = createCoreServices(testPlatform(platform));
  await new Promise<void>((resolve) => core.session.subscribe(() => resolve()));
  const user = { id: userId, email: 'asha@shop.in', name: 'Asha', accountType: 'seller' };
  core.session.setState({ status: 'signedIn', me: { user, memberships: [membership] } });
  const formatter = createFormatter('en', english);
  const wrapper = ({ children }: { children?: ReactNode }) => {
    const product = createElement(ProductProvider, { product: kelvara }, children);
    const company = createElement(CompanyContext, { value: scope }, product);
    const texts = createElement(FormatterContext, { value: formatter }, company);
    const client = createElement(QueryClientProvider, { client: core.queryClient }, texts);
    return createElement(CoreContext, { value: core }, client);
  };
  return { data, scope, core, wrapper };
}
