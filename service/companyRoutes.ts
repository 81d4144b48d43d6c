import { Hono } from 'hono';
import { activityRoutes, openActivity } from './activity';
import { invitationRoutes, openInvitations } from './invitations';
import { memberRoutes } from './members';
import { openOrganisations, organisationRoutes } from './organisations';
import { roleRoutes } from './roles';
import type { Store } from './store';

export function openCompanies(store: Store): void {
  openOrganisations(store);
  openInvitations(store);
  openActivity(store);
}

/** Everything about companies and the people and devices in them, but their rows, which travel by sync. */
export function companyRoutes(store: Store) {
  const app = new Hono();
  const areas = [organisationRoutes, memberRoutes, roleRoutes, invitationRoutes, activityRoutes];
  for (const routes of areas) app.route('/', routes(store));
  return app;
}
