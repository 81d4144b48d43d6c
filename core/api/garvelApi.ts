/*
 * Joins the separate groups of calls into one API object. All groups get the same `ApiClient`, so
 * they share its options and its state, and their methods are copied onto that very client.
 */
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

/**
 * The type `GarvelApi` is derived from this result, so a new group needs only a line here. Method
 * names must differ between groups, because a later group replaces an earlier method of the same
 * name. Keep this a `function`: an arrow function can't be called with `new`. As it returns an
 * object, `new` yields that object.
 */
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

/** The client of the REST service, with a method for each call. */
export type GarvelApi = ReturnType<typeof connect>;

// Allows `new GarvelApi(...)`, although `connect` is a function and not a class.
export const GarvelApi = connect as unknown as new (options: ApiOptions) => GarvelApi;
