import { createHmac, randomBytes, timingSafeEqual } from 'node:crypto';
import { Hono } from 'hono';
import * as v from 'valibot';
import { Perm } from '@/domain/company/permissions';
import { readBody } from '../http/body';
import { Problem } from '../http/problem';
import { readRow, writeRows } from '../store/companyRows';
import type { Store } from '../store/store';
import type { ReceivedUpload } from '../sync/receive';
import { requireMember } from '../team/membership';

export const openPictures = (store: Store) =>
  store.migrate('pictures', [
    `CREATE TABLE pictures (
      company_id TEXT NOT NULL,
      id TEXT NOT NULL,
      content_type TEXT NOT NULL,
      data BLOB NOT NULL,
      PRIMARY KEY (company_id, id)
    ) STRICT;`,
  ]);

const mebibyte = 1024 * 1024;
const maxBytes = mebibyte;
const quotaBytes = 500 * mebibyte;
const linkLifeMs = 3600_000;

/** The first bytes of each type of picture. */
const signatures: ReadonlyMap<string, RegExp> = new Map([
  ['image/webp', /^RIFF.{4}WEBP/s],
  ['image/jpeg', /^\xff\xd8\xff/],
  ['image/png', /^\x89PNG\r\n/],
]);

/** The key that signs the links of pictures. It is new at each start, so earlier links end with a restart. */
const secret = randomBytes(32);
const signatureOf = (companyId: string, id: string, expires: number) =>
  createHmac('sha256', secret)
    .update(JSON.stringify([companyId, id, expires]))
    .digest();

function usageOf(store: Store, companyId: string) {
  const sql = 'SELECT COUNT(*) AS images, COALESCE(SUM(LENGTH(data)), 0) AS bytes FROM pictures WHERE company_id = ?';
  return store.get<{ images: number; bytes: number }>(sql, companyId) ?? { images: 0, bytes: 0 };
}

/** The pictures of items in full size. Their thumbnails are synced with the rows. */
export function pictureRoutes(store: Store) {
  const app = new Hono();
  const path = '/companies/:company/item-images/:image';

  app.post(`${path}/file`, requireMember(store, Perm.itemsWrite), async (c) => {
    const { companyId } = c.var.member;
    const id = c.req.param('image');
    const body = await readBody(c, v.object({ content_type: v.string(), data: v.string() }), {
      maxBytes: 16 * mebibyte,
    });
    const data = Buffer.from(body.data, 'base64');
    if (!signatures.get(body.content_type)?.test(data.toString('latin1', 0, 16))) {
      throw new Problem(422, 'IMAGE_INVALID', 'This is no picture that the app can show.');
    }
    if (data.length > maxBytes) throw new Problem(413, 'IMAGE_TOO_LARGE', `At most ${maxBytes} bytes are taken.`);
    store.transaction(() => {
      const row = readRow(store, companyId, 'item_images', id);
      if (!row) throw new Problem(404, 'NOT_FOUND', 'There is no such picture.');
      if (row.deleted_at) throw new Problem(410, 'IMAGE_DELETED', 'This picture was removed.');
      store.run('INSERT OR REPLACE INTO pictures VALUES (?, ?, ?, ?)', companyId, id, body.content_type, data);
      if (usageOf(store, companyId).bytes > quotaBytes) throw new Problem(409, 'IMAGE_QUOTA', 'There is no room left.');
      const stored = { status: 'ready', bytes: data.length, content_type: body.content_type, storage_key: id };
      writeRows(store, companyId, [{ table: 'item_images', id, data: stored }]);
    });
    return c.json({ bytes: data.length });
  });

  app.get(`${path}/url`, requireMember(store), (c) => {
    const { companyId } = c.var.member;
    const id = c.req.param('image');
    const expires = Date.now() + linkLifeMs;
    const key = signatureOf(companyId, id, expires).toString('base64url');
    const file = `/v1/companies/${encodeURIComponent(companyId)}/item-images/${encodeURIComponent(id)}/file`;
    return c.json({ url: `${file}?expires=${expires}&key=${key}`, expires_at: new Date(expires).toISOString() });
  });

  // An image element sends no access token, so the signature in the link takes its place.
  app.get(`${path}/file`, (c) => {
    const { company, image } = c.req.param();
    const expires = Number(c.req.query('expires'));
    const given = Buffer.from(c.req.query('key') ?? '', 'base64url');
    const expected = signatureOf(company, image, expires);
    if (!(expires > Date.now()) || given.length !== expected.length || !timingSafeEqual(given, expected)) {
      throw new Problem(403, 'LINK_EXPIRED', 'Ask for a new link.');
    }
    const sql = 'SELECT content_type, data FROM pictures WHERE company_id = ? AND id = ?';
    const picture = store.get<{ content_type: string; data: Buffer<ArrayBuffer> }>(sql, company, image);
    if (!picture) throw new Problem(404, 'NOT_FOUND', 'There is no such picture.');
    return c.body(picture.data, 200, {
      'Content-Type': picture.content_type,
      'Cache-Control': 'private, max-age=3600',
      'X-Content-Type-Options': 'nosniff',
    });
  });

  app.get('/companies/:company/image-usage', requireMember(store), (c) => {
    const { images, bytes } = usageOf(store, c.var.member.companyId);
    return c.json({ used_bytes: bytes, quota_bytes: quotaBytes, images });
  });

  return app;
}

/** Deletes the files of pictures that were removed, to free their space. */
export function dropPictures(store: Store, { device, changes }: ReceivedUpload): void {
  for (const { table, id, after } of changes) {
    if (table !== 'item_images' || !after?.deleted_at) continue;
    store.run('DELETE FROM pictures WHERE company_id = ? AND id = ?', device.companyId, id);
  }
}
