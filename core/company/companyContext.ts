import { createContext, useContext } from 'react';
import type { Finalizer } from '@/data/finalizer/finalizer';
import type { Hlc } from '@/data/store/clock';
import type { CompanyDatabase, SyncStatus } from '@/data/store/database';
import type { Membership } from '../api/records';
import type { Observable } from '../device/platform';
import type { LiveQueries } from './liveQueries';
import type { CompanyRepos } from './repos';

/** An open company. These values stay the same until it is closed. */
export interface CompanyData {
  readonly db: CompanyDatabase;
  /** The user's membership when the company was opened. */
  readonly membership: Membership;
  readonly companyId: string;
  readonly orgId: string;
  readonly deviceId: string;
  /** The clock that stamps the rows that this device writes. */
  readonly hlc: Hlc;
  readonly finalizer: Finalizer;
  readonly repos: CompanyRepos;
}

/** An open company, with its live queries and sync status. */
export interface CompanyScope {
  readonly data: CompanyData;
  readonly queries: LiveQueries;
  readonly status: Observable<SyncStatus>;
}

export const CompanyContext = createContext<CompanyScope | null>(null);

export function useCompanyScope(): CompanyScope {
  const scope = useContext(CompanyContext);
  if (!scope) throw new Error('useCompanyData() outside <CompanyDataProvider>');
  return scope;
}

export const useCompanyData = (): CompanyData => useCompanyScope().data;
