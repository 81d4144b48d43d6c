import { Hono } from 'hono';
import { openOrganisations, organisationRoutes } from './organisations';
import type { Store } from './store';

export function openCompanies(store: Store): void {
  openOrganisations(store);
}

/** Everything about companies and the people and devices in them, but their rows, which travel by sync. */
export function companyRoutes(store: Store) {
  const app = new Hono();
  app.route('/', organisationRoutes(store));
  return app;
}
