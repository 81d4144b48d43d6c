/*
 * Checks the picture rules and the upload queue of `ItemImageRepository` against a test company's
 * database. Each test opens its own company, changes pictures through the repository and reads
 * them back with the repository's own queries and mappers, so SQL and mapping are tested together.
 */
import { expect, test } from 'vitest';
import { Hlc } from '../store/clock';
import { openTestCompany, shop } from '../testing/company';
import { read } from '../testing/read';
import { ItemImageRepository } from './itemImageRepository';

/**
 * The two Base64 texts differ, so a mix-up of thumbnail and full picture would fail the checks.
 */
const image = { thumb: 'c21hbGw=', width: 800, height: 600, contentType: 'image/jpeg', full: 'ZnVsbA==' };

async function openPictures() {
  const db = await openTestCompany();
  let idCount = 0;
  // One `add` takes two ids, for the picture and for its upload, so the tests compare with
  // returned ids, not fixed numbers.
  const pictures = new ItemImageRepository(db, new Hlc(shop.deviceId), () => `${++idCount}`);
  const { orgId, companyId, soap: itemId } = shop;
  const add = () => pictures.add({ orgId, companyId, itemId, image });
  const all = () => read(db, ItemImageRepository.imagesQuery(itemId), ItemImageRepository.mapImages);
  /** All pictures with their positions, e.g. "id at 1 *". The star marks the main picture. */
  const shown = async () =>
    (await all()).map(({ id, sortOrder, isPrimary }) => `${id} at ${sortOrder}${isPrimary ? ' *' : ''}`);
  const waiting = () => read(db, ItemImageRepository.pendingUploadsQuery(), ItemImageRepository.mapUploads);
  return { db, pictures, add, all, shown, waiting, itemId };
}

test('an item has at most five pictures, one of them the main picture', async () => {
  const { db, pictures, add, shown, waiting, itemId } = await openPictures();
  const [first, second, third] = [await add(), await add(), await add()];
  expect(await shown()).toEqual([`${first} at 1 *`, `${second} at 2`, `${third} at 3`]);
  await pictures.remove(second);
  // The new position is the highest live one plus 1: 3 + 1 = 4, although only two pictures are
  // left.
  const fourth = await add();
  await pictures.setPrimary(itemId, fourth);
  expect(await shown()).toEqual([`${fourth} at 4 *`, `${first} at 1`, `${third} at 3`]);
  await pictures.remove(fourth);
  expect(await shown()).toEqual([`${first} at 1 *`, `${third} at 3`]);
  expect(await waiting()).toHaveLength(2);

  for (let count = 2; count < 5; count++) await add();
  // This count includes deleted pictures, so an equal count afterwards shows that the refused
  // `add` left no row behind.
  const stored = await db.get('SELECT COUNT(*) AS n FROM item_images');
  await expect(add()).rejects.toThrow('An item can have at most 5 pictures');
  expect(await db.get('SELECT COUNT(*) AS n FROM item_images')).toEqual(stored);
  expect(await waiting()).toHaveLength(5);
  // An unknown id is ignored without an error.
  await pictures.remove('gone');
});

test('the full picture is kept on the device until it is uploaded or refused for good', async () => {
  const { pictures, add, all, waiting } = await openPictures();
  const id = await add();
  const upload = { imageId: id, companyId: shop.companyId, contentType: 'image/jpeg', data: image.full };
  expect(await waiting()).toEqual([{ ...upload, attempts: 0 }]);
  expect(await all()).toMatchObject([{ status: 'pending', localData: image.full, uploadError: null }]);
  await pictures.uploadFailed(id, 'HTTP_503');
  expect(await waiting()).toEqual([{ ...upload, attempts: 1 }]);
  // This code is in `PERMANENT_UPLOAD_ERRORS`, unlike the one before: the upload leaves the queue,
  // but its row and data stay.
  await pictures.uploadFailed(id, 'IMAGE_QUOTA');
  expect(await waiting()).toEqual([]);
  expect(await all()).toMatchObject([{ localData: image.full, uploadError: 'IMAGE_QUOTA' }]);
  await pictures.uploaded(id);
  // `uploaded` only deletes the local row, so `status` is unchanged.
  expect(await all()).toMatchObject([{ status: 'pending', localData: null, uploadError: null }]);
});
