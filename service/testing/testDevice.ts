/*
 * Wires the app's repositories and finalizer to a fresh test database and a session of its own on
 * the in-process service. Local writes collect in the upload queue; `push` drains it into one
 * request per transaction, and `pull` copies the service's rows back. The repositories and the
 * finalizer share one database and one clock. `seenOp` links the two directions: `pull` sets it,
 * and `send` reports it. Firm and branch ids are read from the service once, at opening, so the
 * company must exist by then.
 */
import { AccountRepository } from '@/data/cashbank/accountRepository';
import { BankRepository } from '@/data/cashbank/bankRepository';
import { SettingsRepository } from '@/data/company/settingsRepository';
import type { DocumentInput } from '@/data/finalizer/documents/documentInput';
import { Finalizer } from '@/data/finalizer/finalizer';
import type { PaymentInput } from '@/data/finalizer/payments/paymentInput';
import { ItemRepository } from '@/data/items/itemRepository';
import { PartyRepository } from '@/data/parties/partyRepository';
import type { TableName } from '@/data/schema/schema';
import { StockRepository } from '@/data/stock/stockRepository';
import { Hlc } from '@/data/store/clock';
import type { CompanyDatabase } from '@/data/store/database';
import { openTestDatabase } from '@/data/testing/openTestDatabase';
import { toDecimal } from '@/domain/money/decimal';
import { readRow, readRows } from '../store/companyRows';
import { syncedTables } from '../sync/uploadBody';
import type { openTestCompany } from './testCompany';
import type { Answer } from './testService';

type Company = Pick<Awaited<ReturnType<typeof openTestCompany>>, 'service' | 'store' | 'companyId' | 'token'>;

/**
 * A device of a company, with the app's real write path and upload queue. `pull` and `push` replace the sync client, so
 * that a test decides when a device receives and sends changes.
 */
export async function openTestDevice({ service, store, companyId, token: owner }: Company, name: string, user = owner) {
  // An eight-character name, such as 'counter1', gives an id with the length of a UUID.
  const deviceId = `${name}-0000-7000-8000-000000000000`;
  const token = service.signInOn(deviceId, user);
  const db: CompanyDatabase = await openTestDatabase();
  const clock = { aheadMs: 0 };
  /** `sendsPosition`: whether uploads say which changes the device had received. Earlier versions of the app do not. */
  const uploadOptions = { sendsPosition: true };
  // The offset is read at each tick, so a test can change it midway: 60000 puts later stamps a
  // minute ahead.
  const hlc = new Hlc(deviceId, () => new Date(Date.now() + clock.aheadMs));
  const finalizer = new Finalizer({ db, hlc, deviceId, userId: name });
  const repos = {
    accounts: new AccountRepository(db, hlc, { deviceId }),
    banks: new BankRepository(db, hlc, { deviceId }),
    items: new ItemRepository(db, hlc),
    parties: new PartyRepository(db, hlc, { deviceId }),
    settings: new SettingsRepository(db, hlc),
    stock: new StockRepository(db, hlc, { deviceId }),
  };

  let seenOp = 0;

  /** Replaces the device's data by that of the service. */
  async function pull(): Promise<void> {
    // Taken before the rows are copied. Read afterwards, it could cover a change that arrived
    // during the copy and was missed. An empty table gives null, hence 0.
    seenOp = store.get<{ op: number }>('SELECT MAX(op_id) AS op FROM company_rows')?.op ?? 0;
    await db.writeTransaction(async (tx) => {
      for (const table of syncedTables) {
        const rows = JSON.stringify(readRows(store, companyId, table));
        // Writes to PowerSync's underlying tables, past the views whose triggers fill the upload
        // queue, so pulled rows are not sent back. Unsent local changes disappear from the tables
        // but stay queued.
        await tx.execute(`DELETE FROM ps_data__${table}`);
        await tx.execute(
          `INSERT INTO ps_data__${table} (id, data) SELECT value ->> 'id', value ->> 'data' FROM json_each(?)`,
          [rows],
        );
      }
    });
  }

  // Headers passed by a test replace both defaults, the company id included.
  const send = (
    ops: unknown,
    headers: Record<string, string> = {
      'X-Company-Id': companyId,
      ...(uploadOptions.sendsPosition && { 'X-Synced-Through': `${seenOp}` }),
    },
  ) =>
    service.call('POST', '/sync/upload', { token, headers, body: { device_id: deviceId, app_version: 'test', ops } });

  /** Empties the upload queue, and returns its transactions in the format of an upload. */
  async function queued() {
    const waiting: object[][] = [];
    for (let next = await db.getNextCrudTransaction(); next; next = await db.getNextCrudTransaction()) {
      const { transactionId, crud } = next;
      waiting.push(
        crud.map(({ clientId, table, op, id, opData: data = {} }) => {
          const op_id = `${transactionId}:${clientId}`;
          // A delete carries no data and so no stamp. It gets the current time, which
          // `clock.aheadMs` does not shift.
          return { op_id, table, op, row_id: id, hlc: data.hlc ?? `${Date.now()}-0000-00000000`, data };
        }),
      );
      // Without this, the next round would get the same transaction again and the loop would not
      // end.
      await next.complete();
    }
    return waiting;
  }

  /** Uploads the queue, and gives the answers. */
  async function push(): Promise<Answer['body'][]> {
    const answers: Answer['body'][] = [];
    // One request at a time keeps the order of the queue. The queue is already empty by now, so a
    // refused upload is not repeated by the next `push`.
    for (const ops of await queued()) answers.push((await send(ops)).body);
    return answers;
  }

  const idOf = (table: TableName) => readRows(store, companyId, table)[0]?.id ?? '';
  const owners = {
    orgId: `${readRow(store, companyId, 'companies', companyId)?.org_id}`,
    companyId,
    firmId: idOf('firms'),
    branchId: idOf('branches'),
  };

  /** A cash sale of 100.00 before tax, without a party. */
  const bill = (more: Partial<DocumentInput> = {}): DocumentInput => ({
    ...owners,
    docType: 'sale',
    docDate: '2026-06-15',
    placeOfSupply: '27',
    paymentMode: 'cash',
    lines: [{ description: 'Soap', qty: toDecimal('1'), unitPrice: toDecimal('100'), gstRate: toDecimal('18') }],
    ...more,
  });
  const receipt = (more: Partial<PaymentInput> = {}): PaymentInput => ({
    ...owners,
    partyId: 'asha',
    payDate: '2026-06-15',
    mode: 'cash',
    amountMinor: 5000n,
    links: [],
    ...more,
  });

  return { deviceId, db, clock, uploadOptions, hlc, finalizer, ...repos, pull, push, queued, send, bill, receipt };
}

export type TestDevice = Awaited<ReturnType<typeof openTestDevice>>;
