import { Hono } from 'hono';
import { activityRoutes, openActivity } from './activity';
import { invitationRoutes, openInvitations } from './invitations';
import { memberRoutes } from './members';
import { numberingRoutes, openNumbering, settleIssuedNumbers } from './numbering';
import { noteDevice, numberingDeviceRoutes } from './numberingDevices';
import { openOrganisations, organisationRoutes } from './organisations';
import { noteUpload } from './presence';
import { roleRoutes } from './roles';
import type { Store } from './store';
import type { UploadListener } from './sync/receive';
import { recordUpload } from './uploadActivity';

export function openCompanies(store: Store): void {
  openOrganisations(store);
  openInvitations(store);
  openNumbering(store);
  openActivity(store);
}

/** Everything about companies and the people and devices in them, but their rows, which travel by sync. */
export function companyRoutes(store: Store) {
  const app = new Hono();
  const areas = [
    organisationRoutes,
    memberRoutes,
    roleRoutes,
    invitationRoutes,
    numberingRoutes,
    numberingDeviceRoutes,
    activityRoutes,
  ];
  for (const routes of areas) app.route('/', routes(store));
  return app;
}

/** What uploads mean beyond their rows. */
export const uploadListener =
  (store: Store): UploadListener =>
  (upload) => {
    const { device, changes } = upload;
    const billed = changes.some(({ table, before, after }) => {
      const isBill = table === 'invoices' || table === 'payments';
      return isBill && !before && Boolean(after?.series_id);
    });
    noteUpload(store, device);
    noteDevice(store, device, { billed });
    settleIssuedNumbers(store, upload);
    recordUpload(store, upload);
  };
