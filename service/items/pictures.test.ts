import { beforeEach, expect, test } from 'vitest';
import { readRow, writeRows } from '../store/companyRows';
import { openTestCompany } from '../testing/testCompany';

let shop: Awaited<ReturnType<typeof openTestCompany>>;
beforeEach(async () => {
  shop = await openTestCompany();
  writeRows(shop.store, shop.companyId, [{ table: 'item_images', id: 'soap 1', data: { status: 'pending' } }]);
});

const webp = (bytes: number) => Buffer.concat([Buffer.from('RIFF0000WEBP'), Buffer.alloc(bytes - 12)]);
const send = (data: Buffer, content_type = 'image/webp') =>
  shop.post('item-images/soap%201/file', { content_type, data: data.toString('base64') });

test('a picture is stored, and its link works without a login for an hour', async () => {
  expect((await send(webp(2000))).body).toEqual({ bytes: 2000 });
  expect(readRow(shop.store, shop.companyId, 'item_images', 'soap 1')).toMatchObject({ status: 'ready', bytes: 2000 });
  expect((await shop.get('image-usage')).body).toMatchObject({ used_bytes: 2000, images: 1 });

  const { url } = (await shop.get('item-images/soap%201/url')).body;
  const shown = await shop.service.app.request(url);
  expect([shown.headers.get('Content-Type'), (await shown.arrayBuffer()).byteLength]).toEqual(['image/webp', 2000]);
  expect((await shop.service.app.request(url.replace(/expires=\d/, 'expires=9'))).status).toBe(403);
  expect((await shop.service.app.request(url.replace(/key=.*/, ''))).status).toBe(403);
});

test('each refusal of a picture has its own error, so that the app knows whether to try again', async () => {
  const codeOf = async (answer: ReturnType<typeof send>) => (await answer).body.code;
  expect(await codeOf(send(Buffer.from('<svg>')))).toBe('IMAGE_INVALID');
  expect(await codeOf(send(webp(100), 'text/html'))).toBe('IMAGE_INVALID');
  expect(await codeOf(send(webp(1024 * 1024 + 1)))).toBe('IMAGE_TOO_LARGE');
  writeRows(shop.store, shop.companyId, [{ table: 'item_images', id: 'soap 1', data: { deleted_at: 'now' } }]);
  expect(await codeOf(send(webp(100)))).toBe('IMAGE_DELETED');
  expect((await shop.get('image-usage')).body).toMatchObject({ used_bytes: 0, images: 0 });
});
