import { accountCalls } from './account';
import { activityCalls } from './activity';
import { assistantCalls } from './assistant';
import { ApiClient, type ApiOptions } from './client';
import { companyCalls } from './companies';
import { diagnosticsCalls } from './diagnostics';
import { gstReviewCalls } from './gstReview';
import { hsnCalls } from './hsnCodes';
import { imageCalls } from './images';
import { importCalls } from './imports';
import { numberingCalls } from './numbering';
import { reportCalls } from './reports';
import { syncCalls } from './sync';
import { tallyCalls } from './tally';
import { teamCalls } from './team';

function connect(options: ApiOptions) {
  const client = new ApiClient(options);
  return Object.assign(client, {
    ...accountCalls(client),
    ...activityCalls(client),
    ...assistantCalls(client),
    ...companyCalls(client),
    ...diagnosticsCalls(client),
    ...gstReviewCalls(client),
    ...hsnCalls(client),
    ...imageCalls(client),
    ...importCalls(client),
    ...numberingCalls(client),
    ...reportCalls(client),
    ...syncCalls(client),
    ...tallyCalls(client),
    ...teamCalls(client),
  });
}

/** The maker's REST service: one client, and every call that the app makes of it. */
export type GarvelApi = ReturnType<typeof connect>;

// Built with `new` like any client, while each area's calls keep a file of their own.
export const GarvelApi = connect as unknown as new (options: ApiOptions) => GarvelApi;
