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

/** What the whole app works with; made once, and never replaced. */
export interface CoreServices {
  readonly platform: Platform;
  /** This installation, as the service knows it. */
  readonly device: () => Promise<DeviceInfo>;
  readonly api: GarvelApi;
  readonly prefs: StoreApi<PrefsState>;
  readonly session: StoreApi<SessionState>;
  readonly senders: Senders;
  readonly files: CompanyFiles;
  /** Call it when a company was left: what still waits there is sent from outside. */
  readonly sendLeftovers: () => void;
  /** Answers of the service, shared by every screen that shows them. */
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
 * By its first eight letters the rows of a device are told from those of others. As a time they would be the same on two
 * phones that were set up within a minute, and what those do apart would pass for the work of one.
 */
const newDeviceId = () => `${uuidv4().slice(0, 8)}${uuidv7().slice(8)}`;

function deviceInfo(platform: Platform, prefs: StoreApi<PrefsState>) {
  return async (): Promise<DeviceInfo> => {
    const { unreadable } = await waitHydrated(prefs);
    // A new id would number this shop's bills as one more device, while the old one is only out of reach.
    if (unreadable) throw new Error('the identity of this device could not be read');
    // No wait from here on: two callers must not make two ids.
    if (!prefs.getState().deviceId) prefs.getState().setDeviceId(newDeviceId());
    return {
      deviceId: prefs.getState().deviceId ?? '',
      platform: platform.devicePlatform,
      name: platform.os,
      appVersion: platform.appVersion,
    };
  };
}

/** The only company is worked in without having been chosen. A second one must not throw its user out, to be asked. */
function keepCompany(prefs: StoreApi<PrefsState>, me: Me | null, former: Me | null) {
  const { currentCompanyId, setCurrentCompany } = prefs.getState();
  const open = currentMembership(former, currentCompanyId)?.companyId;
  if (open === undefined || currentMembership(me, currentCompanyId)) return;
  if (me?.memberships.some(({ companyId }) => companyId === open)) setCurrentCompany(open);
}

/** A half-typed bill must not vanish with the company: it stays to be read. */
function keepReading(session: StoreApi<SessionState>, prefs: StoreApi<PrefsState>, former: SessionState) {
  const { removedFrom, reading } = session.getState();
  const open = former.reading ? former.removedFrom : currentMembership(former.me, prefs.getState().currentCompanyId);
  const wanted = removedFrom !== null && removedFrom.companyId === open?.companyId && (reading || isAnythingUnsaved());
  if (wanted !== reading) session.setState({ reading: wanted });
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
  const session = createSessionStore(api, platform.prefs, device, hasToken, {
    async unsentOf(me, patient) {
      try {
        return await unsentOf(me, { platform, files }, patient);
      } catch (error) {
        // Nobody is kept signed in by it. What waits stays on the device until they sign in again.
        onError(error);
        return new Map();
      }
    },
    leave: senders.keep,
  });
  const me = () => session.getState().me;
  const leftovers = sendLeftovers({ platform, device, api, senders, files, me, onError });

  platform.onOtherSession?.(() => (isAnythingUnsaved() ? session.getState().expire() : platform.reload?.()));

  const queryClient = new QueryClient({
    // The cache's own idea of being online would leave a query waiting for ever in an offline browser.
    defaultOptions: {
      queries: { retry: 1, staleTime: 30_000, networkMode: 'always' },
      mutations: { networkMode: 'always' },
    },
  });
  session.subscribe(({ me, locked, removedFrom }, former) => {
    const isBack = former.locked && !locked;
    if (me && (isBack || me.user.id !== former.me?.user.id)) {
      // They send for themselves again, also from companies that they do not open.
      void senders.drop(me.user.id).catch(onError);
      leftovers();
    }
    const open = isBack && currentMembership(me, prefs.getState().currentCompanyId, removedFrom);
    // Another page of the browser may have let somebody else into the books meanwhile.
    if (me && open) files.visit(open.companyId, (db) => takeOver(db, me.user.id, me.user)).catch(onError);
    if (me !== former.me) keepReading(session, prefs, former);
    keepCompany(prefs, me, former.me);
    // What the service told one user is none of the next one's business.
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
