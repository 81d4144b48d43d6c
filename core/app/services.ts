import { QueryClient } from '@tanstack/react-query';
import { v4 as uuidv4, v7 as uuidv7 } from 'uuid';
import type { StoreApi } from 'zustand/vanilla';
import type { ServerErrorInfo } from '../api/client';
import { GarvelApi } from '../api/garvelApi';
import type { DeviceInfo, Me } from '../api/records';
import { CompanyFiles } from '../company/files';
import { takeOver } from '../company/takeOver';
import type { Platform } from '../device/platform';
import { isAnythingUnsaved } from '../navigation/leaveQuestions';
import { createPrefsStore, type PrefsState } from '../preferences/preferences';
import { createSenders, type Senders } from '../session/senders';
import { createSessionStore, currentMembership, type SessionState } from '../session/session';
import { secureTokenStore, type TokenStore } from '../session/tokenStore';
import { sendLeftovers } from '../sync/leftovers';
import { isNetworkError } from '../sync/networkError';
import { unsentOf } from '../sync/unsent';
import { type AppUpdateState, appPlatformOf, createUpdateStore } from './appUpdate';
import { describeError } from './describeError';
import { createErrorReporter, type ErrorReport, type ErrorReporter } from './errorReporter';

/** The services that the whole app uses. They are created once at the start. */
export interface CoreServices {
  readonly platform: Platform;
  /** Id and description of this device, as they are sent to the service. */
  readonly device: () => Promise<DeviceInfo>;
  readonly api: GarvelApi;
  readonly prefs: StoreApi<PrefsState>;
  readonly session: StoreApi<SessionState>;
  readonly senders: Senders;
  readonly files: CompanyFiles;
  /** Uploads the waiting changes of companies that are not open. Call it after a company was closed. */
  readonly sendLeftovers: () => void;
  /** The cached answers of the service, which all screens share. */
  readonly queryClient: QueryClient;
  readonly errors: ErrorReporter;
  readonly updates: StoreApi<AppUpdateState>;
}

export function waitHydrated(prefs: StoreApi<PrefsState>): Promise<PrefsState> {
  return new Promise((resolve) => {
    if (prefs.getState().hydrated) return resolve(prefs.getState());
    const stop = prefs.subscribe((state) => {
      if (!state.hydrated) return;
      stop();
      resolve(state);
    });
  });
}

/**
 * The first eight characters identify the device in the stamps of the rows that it writes. In a UUIDv7, they depend
 * only on the time, so two devices set up in the same minute could share them.
 */
const newDeviceId = () => `${uuidv4().slice(0, 8)}${uuidv7().slice(8)}`;

function deviceInfo(platform: Platform, prefs: StoreApi<PrefsState>) {
  return async (): Promise<DeviceInfo> => {
    const { unreadable } = await waitHydrated(prefs);
    // Creates no new id if the stored one cannot be read now: it may be readable later, and the service would count a
    // device with a new id as another device.
    if (unreadable) throw new Error('the identity of this device could not be read');
    // There must be no `await` from here on, or two callers could create two ids.
    if (!prefs.getState().deviceId) prefs.getState().setDeviceId(newDeviceId());
    return {
      deviceId: prefs.getState().deviceId ?? '',
      platform: platform.devicePlatform,
      name: platform.os,
      appVersion: platform.appVersion,
    };
  };
}

/**
 * Stores the open company as the chosen one when the user joins a second company. Otherwise the user would have to
 * choose.
 */
function keepCompany(prefs: StoreApi<PrefsState>, me: Me | null, former: Me | null) {
  const { currentCompanyId, setCurrentCompany } = prefs.getState();
  const openCompanyId = currentMembership(former, currentCompanyId)?.companyId;
  if (openCompanyId === undefined || currentMembership(me, currentCompanyId)) return;
  if (me?.memberships.some(({ companyId }) => companyId === openCompanyId)) setCurrentCompany(openCompanyId);
}

/**
 * If the user is removed from the open company while something is unsaved, the company's screens stay open for reading.
 * Otherwise a half-typed bill would disappear.
 */
function keepReading(session: StoreApi<SessionState>, prefs: StoreApi<PrefsState>, former: SessionState) {
  const { removedFrom, reading } = session.getState();
  const openMembership = former.reading
    ? former.removedFrom
    : currentMembership(former.me, prefs.getState().currentCompanyId);
  const shouldRead =
    removedFrom !== null && removedFrom.companyId === openMembership?.companyId && (reading || isAnythingUnsaved());
  if (shouldRead !== reading) session.setState({ reading: shouldRead });
}

function serverErrorReport({ method, path, status, code, requestId }: ServerErrorInfo): ErrorReport {
  const detail = [code, requestId && `req ${requestId}`].filter(Boolean).join(' · ');
  return { source: 'api', message: `${method} ${path} → ${status}`, detail };
}

export function createCoreServices(platform: Platform): CoreServices {
  const { appVersion, kind } = platform;
  const prefs = createPrefsStore(platform.prefs, platform.pagePrefs);
  const tokens = secureTokenStore(platform.secureStore);
  const device = deviceInfo(platform, prefs);

  const connect = (tokens: TokenStore, onSessionExpired: () => void) =>
    new GarvelApi({
      baseUrl: platform.rewriteDevUrl?.(platform.apiUrl) ?? platform.apiUrl,
      fetch: platform.fetch,
      tokens,
      appVersion,
      appPlatform: appPlatformOf(kind),
      onUpdateRequired: (info) => updates.getState().markRequired(info),
      onSessionExpired,
      onServerError: (info) => errors.report(serverErrorReport(info)),
    });
  const api = connect(tokens, () => session.getState().expire());
  const errors = createErrorReporter({
    send: api.reportClientErrors,
    context: () => ({ platform: kind, appVersion, deviceId: prefs.getState().deviceId }),
  });
  const updates = createUpdateStore(api, appPlatformOf(kind), appVersion);
  const hasToken = async () => Boolean(await tokens.readAccess());
  const senders = createSenders({ api, tokens, store: platform.secureStore, connect });
  const files = new CompanyFiles(platform);
  const onError = (error: unknown) =>
    errors.report({ source: 'unsent', level: isNetworkError(error) ? 'warn' : 'error', ...describeError(error) });
  let lastCount: Promise<ReadonlyMap<string, number>> = Promise.resolve(new Map());
  const session = createSessionStore(api, platform.prefs, device, hasToken, {
    unsentOf(me, patient) {
      lastCount = unsentOf(me, { platform, files }, patient, lastCount).catch((error) => {
        // The user can sign out in spite of this error. Unsent changes stay on the device.
        onError(error);
        return new Map();
      });
      return lastCount;
    },
    leave: senders.keep,
  });
  const me = () => session.getState().me;
  const leftovers = sendLeftovers({ platform, device, api, senders, files, me, onError });

  platform.onOtherSession?.(() => (isAnythingUnsaved() ? session.getState().expire() : platform.reload?.()));

  const queryClient = new QueryClient({
    // Sends requests even if the browser reports no network. By default, a query would wait for the network instead of
    // failing, and the screen would show a spinner for ever.
    defaultOptions: {
      queries: { retry: 1, staleTime: 30_000, networkMode: 'always' },
      mutations: { networkMode: 'always' },
    },
  });
  session.subscribe(({ me, locked, removedFrom }, former) => {
    const isUnlocked = former.locked && !locked;
    if (me && (isUnlocked || me.user.id !== former.me?.user.id)) {
      // Deletes the session that was kept for this user's uploads. Their current session uploads the changes now.
      void senders.drop(me.user.id).catch(onError);
      leftovers();
    }
    const openMembership = isUnlocked && currentMembership(me, prefs.getState().currentCompanyId, removedFrom);
    // Makes new changes count as this user's again: while the session was locked, another user may have worked in this
    // company in another browser tab.
    if (me && openMembership)
      files.visit(openMembership.companyId, (db) => takeOver(db, me.user.id, me.user)).catch(onError);
    if (me !== former.me) keepReading(session, prefs, former);
    keepCompany(prefs, me, former.me);
    // The cache contains answers that the service gave to the former user. The next user may not have the right to see
    // them.
    if (former.me && former.me.user.id !== me?.user.id) queryClient.clear();
  });

  return {
    platform,
    device,
    api,
    prefs,
    session,
    senders,
    files,
    sendLeftovers: leftovers,
    queryClient,
    errors,
    updates,
  };
}
