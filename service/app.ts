import { Hono } from 'hono';
import { cors } from 'hono/cors';
import { serveApp } from './static';

export function createApp({ devOrigin }: { devOrigin?: string }): Hono {
  const app = new Hono();
  if (devOrigin) app.use('/v1/*', cors({ origin: devOrigin }));
  app.get('/v1/healthz', (c) => c.json({ ok: true }));
  app.get('*', serveApp('dist'));
  return app;
}
