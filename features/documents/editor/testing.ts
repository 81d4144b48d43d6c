import { act, renderHook, waitFor } from '@testing-library/react';
import { expect, vi } from 'vitest';
import { openTestScope, syncStatus } from '@/core/company/testing';
import { constant, fakeService, memoryStore, reply } from '@/core/testing';
import type { DocumentInput } from '@/data/finalizer/documents/documentInput';
import { itemsByIdQuery } from '@/data/items/itemList';
import { ItemRepository } from '@/data/items/itemRepository';
import { PartyRepository } from '@/data/parties/partyRepository';
import { rollBackDocument } from '@/data/rejections/documents';
import { draftIdOf } from '@/data/rejections/draftFromRejected';
import { recreateAsDraft } from '@/data/rejections/notices';
import { readQuery } from '@/data/store/readQuery';
import { documentInput } from '@/data/testing/books';
import { addSetting, shop } from '@/data/testing/company';
import { toDecimal } from '@/domain/money/decimal';
import { useSaleSettings } from '../../shared/documents/saleSettings';
import type { EditorTarget } from './editorTarget';
import type { EditorLine } from './state/editorLine';
import { type DocumentEditor, useDocumentEditor } from './useDocumentEditor';

const HAND_OUT = `POST /v1/companies/${shop.companyId}/series/next`;

export interface CounterOptions {
  readonly settings?: Readonly<Record<string, unknown>>;
  readonly role?: string;
  /** The service's answer to a request for a number. Absent means that there is no network. */
  readonly handOut?: Parameters<typeof fakeService>[0][string];
  readonly minutesSinceSync?: number;
  /** Opens the database of a device that syncs, instead of a new shop. */
  readonly device?: Pick<Parameters<typeof openTestScope>[0] & object, 'db' | 'deviceId'>;
}

/**
 * Opens the test shop for tests of the document editor. Soap, cups, phones and repairs have 18% GST, and each item has
 * its id as its code.
 */
export async function openCounter(options: CounterOptions = {}) {
  const { settings = {}, role, handOut, minutesSinceSync = 30, device } = options;
  const service = fakeService(handOut ? { 'GET /v1/healthz': () => reply(200, {}), [HAND_OUT]: handOut } : {});
  const lastSyncedAt = new Date(Date.now() - minutesSinceSync * 60_000);
  const { core, data, wrapper } = await openTestScope({
    ...device,
    role,
    platform: { fetch: service.fetch, secureStore: memoryStore({ access_token: 'a', refresh_token: 'r' }) },
    status: constant(syncStatus({ connected: handOut !== undefined, lastSyncedAt })),
  });
  const { db, finalizer, repos } = data;
  const godown = { companyId: shop.companyId, branchId: shop.godownId };
  for (const [key, value] of Object.entries(settings)) await addSetting(db, key, value);
  await db.execute("UPDATE items SET sku = id, tax_group_id = CASE gst_rate WHEN '18' THEN 'gst-18' END");

  async function item(id: string) {
    const [found] = await readQuery(db, itemsByIdQuery(godown, [id]), ItemRepository.mapItems);
    if (!found) throw new Error(`the shop has no ${id}`);
    return found;
  }

  async function open(
    target: Partial<EditorTarget> = {},
    { tabKey = undefined as string | undefined, ready = true } = {},
  ) {
    const options = { onClose: vi.fn(), onSaved: vi.fn(), tabKey };
    const hook = renderHook(() => useDocumentEditor({ id: null, docType: 'sale', ...target }, options), { wrapper });
    // By default, `waitFor` checks only every 50 ms, which would slow down the tests.
    if (ready) await waitFor(() => expect(hook.result.current.ready).toBe(true), { interval: 2 });
    const now = () => hook.result.current;
    const work = <Result>(step: (editor: DocumentEditor) => Result) => act(async () => step(now()));
    return {
      ...options,
      now,
      work,
      close: hook.unmount,
      save: () => work((e) => e.save()),
      patch: (at: number, patch: Partial<EditorLine>) =>
        work((e) => e.dispatch({ type: 'setLine', key: `${e.state.lines[at]?.key}`, patch })),
      async pickParty(id: string) {
        const party = await readQuery(db, PartyRepository.partyQuery(id), PartyRepository.mapPartyOrNull);
        await work((e) => e.pickParty(party));
      },
      /** Enters a line as a user does: picks the item, sets the unit and the other values, and taps "Add". */
      async add(id: string, { unitCode, ...patch }: Partial<EditorLine> = {}) {
        const picked = await item(id);
        const { key } = now().quick;
        await work(async (e) => {
          e.pickItem(key, picked);
          // Waits until the party's own price is applied: an empty scan adds nothing, but runs in the editor's queue
          // after that price. An item with batches or serial numbers has opened a dialog, and the scan would wait until
          // that dialog is closed.
          if (!picked.trackBatch && !picked.trackSerial) await e.batchSerial.scan('');
          if (unitCode) e.dispatch({ type: 'setLineUnit', key, unitCode });
          e.dispatch({ type: 'setLine', key, patch });
          e.commitQuick();
        });
      },
    };
  }

  return {
    db,
    core,
    data,
    wrapper,
    item,
    /** Turns a setting on or off while documents may be open. Resolves once they know of it. */
    async set(key: string, value: boolean) {
      const { result, unmount } = renderHook(() => useSaleSettings(), { wrapper });
      await act(() => repos.settings.set({ orgId: shop.orgId, companyId: shop.companyId, key, value }));
      await waitFor(() => expect(result.current.settings[key]).toBe(value));
      unmount();
    },
    open,
    handOuts: () => service.sent.filter(({ call }) => call === HAND_OUT).map(({ body }) => body),
    /** Saves a document without the editor. */
    book: (id: string, docType: DocumentInput['docType'], more: Partial<DocumentInput> = {}) =>
      finalizer.finalizeNew(documentInput(docType, more), { id }),
    stock: (itemId: string, qty: string) =>
      repos.stock.recordOpeningStock({
        ...godown,
        orgId: shop.orgId,
        itemId,
        qty: toDecimal(qty),
        costPerUnit: toDecimal('1'),
        asOf: new Date('2024-04-01'),
      }),
    stockOf: async (itemId: string) => (await item(itemId)).stock.toFixed(),
    bills: (columns: string, docType = 'sale') =>
      db.getAll(`SELECT ${columns} FROM invoices WHERE doc_type = ? AND status = 'finalized' ORDER BY hlc`, [docType]),
  };
}

/**
 * Simulates that the service has refused a document and that the user recreates it. Returns the target with which
 * `open` shows the recreated document.
 */
export async function recreate({ db, data }: Awaited<ReturnType<typeof openCounter>>, id: string) {
  const rejection = { id: 'refusal', company_id: shop.companyId, document_id: id, reason: 'period_locked' };
  await db.writeTransaction((tx) => rollBackDocument(tx, rejection, id, '2026-01-01T00:00:00Z', data.hlc));
  const notice = await db.get('SELECT id, payload FROM rejected_documents');
  await recreateAsDraft(db, { id: `${notice.id}`, payload: `${notice.payload}` }, data);
  return { copyOf: draftIdOf(`${notice.id}`) };
}
