import { readFile } from 'node:fs/promises';
import { extname, join, normalize } from 'node:path';
import type { Context } from 'hono';

const types: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.json': 'application/json',
  '.wasm': 'application/wasm',
  '.png': 'image/png',
  '.ico': 'image/x-icon',
  '.ttf': 'font/ttf',
};

/** Parts of the database worker: each start of the app loads them three times over. */
const hashed = /-[\w-]{8}\.(js|wasm)$/;

/** Null for a path that no browser would ask for. */
function decoded(path: string): string | null {
  try {
    return normalize(decodeURIComponent(path));
  } catch {
    return null;
  }
}

/** Serves the built app: its files as they are, and its first page for every route of the app. */
export function serveApp(folder: () => string) {
  return async (c: Context): Promise<Response> => {
    const path = decoded(c.req.path);
    if (path === null) return c.notFound();
    const isFile = extname(path) !== '';
    const file = join(folder(), isFile ? path : 'index.html');
    const packed = c.req.header('Accept-Encoding')?.includes('gzip')
      ? await readFile(`${file}.gz`).catch(() => null)
      : null;
    const body = packed ?? (await readFile(file).catch(() => null));
    if (body === null) return c.notFound();

    c.header('Content-Type', types[extname(file)] ?? 'application/octet-stream');
    c.header('Vary', 'Accept-Encoding');
    if (packed) c.header('Content-Encoding', 'gzip');
    // These names carry a hash of their content; everything else must be asked for again.
    const isFixed = path.startsWith('/_expo/') || hashed.test(path);
    c.header('Cache-Control', isFixed ? 'public, max-age=31536000, immutable' : 'no-cache');
    return c.body(new Uint8Array(body));
  };
}
