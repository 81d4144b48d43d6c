import { Hono } from 'hono';
import { cors } from 'hono/cors';
import { requestId } from 'hono/request-id';
import { appInfoRoutes } from './appInfo';
import { accountRoutes } from './auth/account';
import { openUsers } from './auth/users';
import { openCompanyRows } from './companyRows';
import { answerProblem, Problem } from './problem';
import { serveApp } from './static';
import { Store } from './store';

interface AppOptions {
  readonly store?: Store;
  readonly devOrigin?: string;
}

export function createApp({ store = new Store(), devOrigin }: AppOptions = {}): Hono {
  openUsers(store);
  openCompanyRows(store);

  const app = new Hono();
  app.onError(answerProblem);
  if (devOrigin) app.use('/v1/*', cors({ origin: devOrigin }));
  app.use('/v1/*', requestId());
  app.get('/v1/healthz', (c) => c.json({ ok: true }));
  app.route('/v1', appInfoRoutes());
  app.route('/v1/auth', accountRoutes(store));
  app.all('/v1/*', (c) => {
    throw new Problem(404, 'NOT_FOUND', `This service has no ${c.req.method} ${c.req.path}.`);
  });
  app.get('*', serveApp('dist'));
  return app;
}
