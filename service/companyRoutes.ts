/*
 * Joins the parts of the service that deal with companies. `openCompanies` prepares each part that
 * needs the store, `companyRoutes` puts their routes into one app, and `uploadListener` passes
 * each upload on to the parts that have to react to it.
 */
import { Hono } from 'hono';
import { activityRoutes, openActivity } from './activity';
import { hsnRoutes } from './hsn/routes';
import { invitationRoutes, openInvitations } from './invitations';
import { memberRoutes } from './members';
import { numberingRoutes, openNumbering, settleIssuedNumbers } from './numbering';
import { noteDevice, numberingDeviceRoutes } from './numberingDevices';
import { openOrganisations, organisationRoutes } from './organisations';
import { dropPictures, openPictures, pictureRoutes } from './pictures';
import { noteUpload } from './presence';
import { roleRoutes } from './roles';
import type { Store } from './store';
import type { UploadListener } from './sync/receive';
import { recordUpload } from './uploadActivity';

export function openCompanies(store: Store): void {
  openOrganisations(store);
  openInvitations(store);
  openNumbering(store);
  openPictures(store);
  openActivity(store);
}

/** What the app asks about companies, their people and devices. Their rows travel by sync. */
export function companyRoutes(store: Store) {
  const app = new Hono();
  const areas = [
    organisationRoutes,
    memberRoutes,
    roleRoutes,
    invitationRoutes,
    numberingRoutes,
    numberingDeviceRoutes,
    pictureRoutes,
    activityRoutes,
    hsnRoutes,
  ];
  // The areas share the root path, so each states its full paths itself. If two of them matched
  // the same request, the earlier one in the list would get it first.
  for (const routes of areas) app.route('/', routes(store));
  return app;
}

/** What uploads mean beyond their rows. */
export const uploadListener =
  (store: Store): UploadListener =>
  (upload) => {
    const { device, changes } = upload;
    // True if at least one change creates an invoice or payment with a number series. Edits have a
    // `before` and do not count, nor do deletions or bills without a `series_id`.
    const billed = changes.some(({ table, before, after }) => {
      const isBill = table === 'invoices' || table === 'payments';
      return isBill && !before && Boolean(after?.series_id);
    });
    noteUpload(store, device);
    noteDevice(store, device, { billed });
    settleIssuedNumbers(store, upload);
    dropPictures(store, upload);
    recordUpload(store, upload);
  };
