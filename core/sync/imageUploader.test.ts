import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { ItemImageRepository } from '@/data/items/itemImageRepository';
import { Hlc } from '@/data/store/clock';
import type { CompanyDatabase, QueuedTransaction } from '@/data/store/database';
import { openTestCompany, shop } from '@/data/testing/company';
import { noteAuthor } from '@/data/unsent/authors';
import { requeue, setAside } from '@/data/unsent/setAside';
import { unsentPeople } from '@/data/unsent/waiting';
import { ApiError, NetworkError } from '../api/errors';
import type { People } from './connector';
import { sendPictures, startImageUploader } from './imageUploader';

let db: CompanyDatabase;
let repo: ItemImageRepository;
let stop: () => void;
const send = vi.fn();
const report = vi.fn();

beforeEach(async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] });
  vi.resetAllMocks();
  db = await openTestCompany();
  let last = 0;
  repo = new ItemImageRepository(db, new Hlc(shop.deviceId), () => `${++last}`);
});
afterEach(() => {
  stop();
  vi.useRealTimers();
});

const image = { thumb: 't', width: 1, height: 1, contentType: 'image/webp', full: 'bytes' };

/** Adds a picture and gives its id. Its record counts as uploaded, unless `waits` is set. */
async function add({ companyId = shop.companyId as string, waits = false } = {}) {
  vi.advanceTimersByTime(1);
  const id = await repo.add({ orgId: shop.orgId, companyId, itemId: shop.soap, image });
  if (!waits) await sync();
  return id;
}
const sync = () => db.execute("UPDATE item_images SET sync_status = 'synced'");

function start() {
  const api = { uploadItemImage: async (_: string, id: string, file: object) => send(id, file) };
  stop = startImageUploader({ db, repo, api, companyId: shop.companyId, onError: report });
}
const sent = () => send.mock.calls.map(([id]) => id);
const queue = async () =>
  (await db.getAll('SELECT * FROM image_uploads ORDER BY created_at')).map(
    (row) => `${row.image_id} ${row.last_error} ${row.attempts}`,
  );

test('pictures are uploaded one after another, each after its record, and only those of this company', async () => {
  const [first, second] = [await add(), await add()];
  await add({ companyId: 'other' });
  const waiting = await add({ waits: true });
  start();
  await vi.advanceTimersByTimeAsync(1000);
  expect(sent()).toEqual([first, second]);
  expect(send.mock.calls[0]?.[1]).toMatchObject({ contentType: 'image/webp', data: 'bytes' });
  await sync();
  await vi.advanceTimersByTimeAsync(1000);
  expect(sent()).toEqual([first, second, waiting]);
  expect(await queue()).toHaveLength(1);
});

const refused = (status: number, code?: string) => new ApiError({ status, code });
test.each([
  ['a full quota is final', refused(507, 'IMAGE_QUOTA'), 'IMAGE_QUOTA 1', 2, 2, false],
  ['so is a missing right', refused(403, 'PERMISSION_DENIED'), 'FORBIDDEN 1', 2, 2, false],
  ['a picture deleted meanwhile is dropped', refused(410, 'IMAGE_DELETED'), null, 2, 2, false],
  ['other refusals are tried again', refused(404), 'HTTP_404 2', 2, 3, false],
  ['a service in trouble is left alone for a while', refused(503, 'BUSY'), 'BUSY 2', 1, 2, true],
  ['so is a network that is gone', new NetworkError('offline'), ' 0', 1, 2, true],
])('%s', async (_, error, left, firstPass, bothPasses, reported) => {
  const [first] = [await add(), await add()];
  send.mockImplementation((id) => {
    if (id === first) throw error;
  });
  start();
  await vi.advanceTimersByTimeAsync(1000);
  expect(send).toHaveBeenCalledTimes(firstPass);
  await vi.advanceTimersByTimeAsync(20_000);
  expect(send).toHaveBeenCalledTimes(bothPasses);
  expect((await queue())[0]).toBe(left === null ? undefined : `${first} ${left}`);
  expect(report).toHaveBeenCalledTimes(reported ? 2 : 0);
});

test('a picture whose record was deleted is not uploaded, and nothing is uploaded after the stop', async () => {
  const [deletedId, first] = [await add(), await add(), await add()];
  await db.execute('DELETE FROM item_images WHERE id = ?', [deletedId]);
  send.mockImplementation(() => stop());
  start();
  await vi.advanceTimersByTimeAsync(60_000);
  expect(sent()).toEqual([first]);
  expect(await queue()).toHaveLength(1);
});

test('a picture is uploaded in the name of the user who added it, and waits with its record until that user signs in', async () => {
  await noteAuthor(db, { userId: 'asha', name: 'Asha' });
  const ashasPicture = await add({ waits: true });
  const waiting = (await db.getNextCrudTransaction()) as QueuedTransaction;
  await setAside(db, waiting, { userId: 'asha', name: 'Asha', syncedThrough: null });
  // Imitates the sync client, which removes new rows that are neither stored at the service nor queued for upload.
  await db.execute('DELETE FROM ps_data__item_images');
  await noteAuthor(db, { userId: 'ravi', name: 'Ravi' });
  const ravisPicture = await add();
  // Asha's picture waits until she signs in, so no session needs to be kept for it.
  expect([...(await unsentPeople(db))]).toEqual(['ravi']);

  const sentBy: string[] = [];
  const work = async (userId: string, names: readonly string[]) => {
    const senderOf = async (name: string) =>
      names.includes(name)
        ? { uploadOps: vi.fn(), uploadItemImage: async (_: string, id: string) => void sentBy.push(`${id} ${name}`) }
        : null;
    const people = { userId, senderOf: senderOf as unknown as People['senderOf'] };
    await sendPictures({ db, repo, api: { uploadItemImage: send }, companyId: shop.companyId, people });
  };
  stop = () => {};
  await work('ravi', ['ravi']);
  expect(sentBy).toEqual([`${ravisPicture} ravi`]);
  await requeue(db, 'asha');
  await sync();
  await work('ravi', ['ravi']);
  await work('ravi', ['ravi', 'asha']);
  expect(sentBy).toEqual([`${ravisPicture} ravi`, `${ashasPicture} asha`]);
  expect(await queue()).toEqual([]);
});
