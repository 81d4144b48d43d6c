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

/**
 * Matches the files of the database worker whose names end in a hash of their content. Browsers can cache these files
 * for ever, so that the app does not download them again at each start.
 */
const hashed = /-[\w-]{8}\.(js|wasm)$/;

/** Returns null for a malformed path, e.g. "/%zz". */
function decodePath(path: string): string | null {
  try {
    return normalize(decodeURIComponent(path));
  } catch {
    return null;
  }
}

/** Serves the files of the built app, and `index.html` for each of the app's routes. */
export function serveApp(folder: () => string) {
  return async (c: Context): Promise<Response> => {
    const path = decodePath(c.req.path);
    if (path === null) return c.notFound();
    const isFile = extname(path) !== '';
    const file = join(folder(), isFile ? path : 'index.html');
    const gzipped = c.req.header('Accept-Encoding')?.includes('gzip')
      ? await readFile(`${file}.gz`).catch(() => null)
      : null;
    const body = gzipped ?? (await readFile(file).catch(() => null));
    if (body === null) return c.notFound();

    c.header('Content-Type', types[extname(file)] ?? 'application/octet-stream');
    c.header('Vary', 'Accept-Encoding');
    if (gzipped) c.header('Content-Encoding', 'gzip');
    // Browsers may cache fixed files for ever, since the names of these files contain a hash of their content. For
    // other files they must ask each time whether there is a new version.
    const isFixed = path.startsWith('/_expo/') || hashed.test(path);
    c.header('Cache-Control', isFixed ? 'public, max-age=31536000, immutable' : 'no-cache');
    return c.body(new Uint8Array(body));
  };
}
