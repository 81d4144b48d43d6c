/*
 * Builds the HTTP service around one store and returns the Hono app without listening on a port.
 * The parts first set up what they need in the store, then the error handler, middleware and
 * routes are registered on top of it. Hono tries handlers in the order of registration, so the
 * specific routes come before the two catch-alls at the end.
 */
import { Hono } from 'hono';
import { cors } from 'hono/cors';
import { requestId } from 'hono/request-id';
import { assistantRoutes, openAssistant } from './assistant/assistantRoutes';
import { accountRoutes } from './auth/account';
import { openUsers } from './auth/users';
import { companyRoutes, openCompanies, uploadListener } from './company/companyRoutes';
import { appInfoRoutes } from './http/appInfo';
import { currentBuild } from './http/builds';
import { answerProblem, Problem } from './http/problem';
import { openSharedAddress } from './http/sharedAddress';
import { serveApp } from './http/static';
import type { DoReportJob } from './reports/engine/job';
import { reportThread } from './reports/engine/reportThread';
import { reportRoutes } from './reports/reportRoutes';
import { openCompanyRows } from './store/companyRows';
import { Store } from './store/store';
import { StoreHealth } from './store/storeHealth';
import { syncApiRoutes } from './sync/apiRoutes';
import { syncClientRoutes } from './sync/clientRoutes';
import { openSync } from './sync/openSync';

export interface AppOptions {
  readonly store?: Store;
  /**
   * An origin whose pages may call this service from the browser. Without it, no CORS middleware
   * is added.
   */
  readonly devOrigin?: string;
  /** Computes the reports. Absent if a separate thread shall compute them. */
  readonly reports?: DoReportJob;
  /** Adds the routes that only tests need. */
  readonly inTest?: boolean;
}

export function createApp({ store = new Store(), devOrigin, reports, inTest }: AppOptions = {}): Hono {
  openSharedAddress(store);
  openUsers(store);
  openCompanyRows(store);
  openSync(store);
  openCompanies(store);
  openAssistant(store);

  const app = new Hono();
  const health = new StoreHealth(store);
  app.onError((error, c) => answerProblem(error, c, health.note(error)));
  if (devOrigin) app.use(cors({ origin: devOrigin }));
  // Registered before the routes, since Hono middleware only runs ahead of handlers added after
  // it.
  app.use('/v1/*', requestId());
  app.get('/v1/healthz', async (c) => {
    // The caller learns only that there is a fault, through the 503; its details are not sent.
    const fault = await health.fault();
    return fault ? c.json({ ok: false }, 503) : c.json({ ok: true });
  });
  app.route('/v1', appInfoRoutes());
  app.route('/v1/auth', accountRoutes(store));
  app.route('/v1', companyRoutes(store));
  app.route('/v1', reportRoutes(store, reports ?? reportThread(store.file)));
  app.route('/v1', assistantRoutes(store));
  app.route('/v1/sync', syncApiRoutes(store, [uploadListener(store)], inTest));
  app.route('/', syncClientRoutes(store));
  // Has to stay below the API routes, or it would answer them with 404, and above the `*` route,
  // which would otherwise take unknown GET requests under `/v1`.
  app.all('/v1/*', (c) => {
    throw new Problem(404, 'NOT_FOUND', `This service has no ${c.req.method} ${c.req.path}.`);
  });
  app.get('*', serveApp(currentBuild));
  return app;
}
