import { Hono } from 'hono';
import * as v from 'valibot';
import { isSignupOpen } from '../auth/account';
import { askerAddress } from './askerAddress';
import { readBody } from './body';
import { currentBuild, released, versionOf } from './builds';
import { mayLog } from './logRoom';

/** For example, "0.9.1" is older than "0.10.0". A development version ("dev") is never older. */
function isOlder(version: string, than: string): boolean {
  const parts = version.split('.').map(Number);
  const other = than.split('.').map(Number);
  const first = other.findIndex((part, index) => part !== (parts[index] ?? 0));
  return first >= 0 && (parts[first] ?? 0) < (other[first] ?? 0);
}

const Report = v.object({
  entries: v.pipe(v.array(v.looseObject({ source: v.string(), message: v.string() })), v.maxLength(50)),
});

/** Information that the app needs before anybody has signed in, and its error reports. */
export function appInfoRoutes() {
  const app = new Hono();

  app.get('/app/config', (c) => c.json({ signup_open: isSignupOpen() }));

  app.get('/app/update', (c) => {
    // The browser app is served from here, so its latest version is that of the current build.
    const latest = c.req.query('platform') === 'web' ? versionOf(currentBuild()) : released;
    return c.json({
      latest,
      update_available: isOlder(c.req.query('version') ?? '', latest),
      required: false,
      required_by: null,
      min_version: '0.0.0',
      download_url: new URL('/', c.req.url).href,
      notes: '',
    });
  });

  app.post('/diagnostics/client-errors', async (c) => {
    for (const entry of (await readBody(c, Report)).entries) {
      // JSON escapes line breaks, so a report cannot forge further lines of the log.
      const line = `app: ${JSON.stringify(entry)}`;
      if (mayLog(askerAddress(c), line)) console.warn(line);
    }
    return c.body(null, 204);
  });

  return app;
}
