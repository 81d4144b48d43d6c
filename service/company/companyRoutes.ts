import { Hono } from 'hono';
import { activityRoutes, openActivity } from '../activity/activity';
import { recordUpload } from '../activity/uploadActivity';
import { hsnRoutes } from '../items/hsn/routes';
import { dropPictures, openPictures, pictureRoutes } from '../items/pictures';
import { numberingRoutes, openNumbering, settleIssuedNumbers } from '../numbering/numbering';
import { noteDevice, numberingDeviceRoutes } from '../numbering/numberingDevices';
import type { Store } from '../store/store';
import type { UploadListener } from '../sync/receive';
import { tallyRoutes } from '../tally/tallyRoutes';
import { invitationRoutes, openInvitations } from '../team/invitations';
import { memberRoutes } from '../team/members';
import { roleRoutes } from '../team/roles';
import { refreshHelpTopics } from './help/helpTopics';
import { importRoutes, openImports } from './imports';
import { openOrganisations, organisationRoutes } from './organisations';
import { moveAdjustmentsToCapital } from './seed/adjustments';

export function openCompanies(store: Store): void {
  openOrganisations(store);
  openInvitations(store);
  openNumbering(store);
  openPictures(store);
  openActivity(store);
  openImports(store);
  moveAdjustmentsToCapital(store);
  refreshHelpTopics(store);
}

/**
 * The routes for companies and what belongs to them, e.g. members, devices and pictures. Most records of a company
 * reach the devices by sync instead.
 */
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
    tallyRoutes,
    importRoutes,
  ];
  for (const routes of areas) app.route('/', routes(store));
  return app;
}

/**
 * Runs when a device uploads changes, and updates what they affect besides their own rows, e.g. the list of issued bill
 * numbers, pictures and the activity log.
 */
export const uploadListener =
  (store: Store): UploadListener =>
  (upload) => {
    const { changes } = upload;
    const device = { ...upload.device, userId: upload.userId };
    const billed = changes.some(({ table, before, after }) => {
      const isBill = table === 'invoices' || table === 'payments';
      return isBill && !before && Boolean(after?.series_id);
    });
    noteDevice(store, device, { billed });
    settleIssuedNumbers(store, upload);
    dropPictures(store, upload);
    recordUpload(store, upload);
  };
