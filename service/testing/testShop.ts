import type { TableName } from '@/data/schema/schema';
import { openTestCompany, shop } from '@/data/testing/company';
import { userOf } from '../auth/sessions';
import { type CompanyRow, type RowData, readRow, readRows, writeRows } from '../store/companyRows';
import { syncedTables } from '../sync/uploadBody';
import { openTestService } from './testService';

let masterData: Promise<CompanyRow[]> | undefined;

async function readMasterData(): Promise<CompanyRow[]> {
  const db = await openTestCompany();
  const rows: CompanyRow[] = [];
  for (const table of syncedTables) {
    for (const { id, ...data } of await db.getAll(`SELECT * FROM ${table}`)) {
      rows.push({ table, id: `${id}`, data: data as RowData });
    }
  }
  return rows;
}

/** A service with the same company as the tests of `data/`, so that their bills and payments can be uploaded to it. */
export async function openTestShop(parts?: Parameters<typeof openTestService>[0]) {
  const service = openTestService(parts);
  const { store } = service;
  const { companyId } = shop;
  masterData ??= readMasterData();
  writeRows(store, companyId, await masterData);
  const write = (table: TableName, id: string, data: RowData) => writeRows(store, companyId, [{ table, id, data }]);

  /** Adds a member whose row has `name` as its id, and gives the access token. */
  function join(name: string, role = name): string {
    const token = service.signUp(`${name}@example.in`);
    write('company_members', name, { user_id: userOf(store, token)?.id ?? '', role });
    return token;
  }
  const rows = (table: TableName) => readRows(store, companyId, table);
  return {
    service,
    store,
    companyId,
    token: join('owner'),
    join,
    write,
    rows,
    row: (table: TableName, id: string) => readRow(store, companyId, table, id),
    set: (key: string, value: unknown) => write('company_settings', key, { key, value: JSON.stringify(value) }),
    /** Reason and record type of each refusal. */
    refusals: () => rows('sync_rejections').map(({ data }) => `${data.reason} ${data.doc_type}`),
  };
}
export type TestShop = Awaited<ReturnType<typeof openTestShop>>;
