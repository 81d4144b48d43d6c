import { once } from 'node:events';
import type { Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { type HttpBindings, serve } from '@hono/node-server';
import { vi } from 'vitest';
import { type CoreServices, createCoreServices } from '@/core/app/services';
import { type CompanySession, openCompany } from '@/core/company/session';
import type { FetchInit, PlatformFetch } from '@/core/device/platform';
import { memoryStore, testPlatform } from '@/core/testing';
import type { CompanyDatabase } from '@/data/store/database';
import { documentInput } from '@/data/testing/books';
import { shop } from '@/data/testing/company';
import { openTestDatabase } from '@/data/testing/openTestDatabase';
import { startSession } from '@/service/auth/sessions';
import { userByEmail } from '@/service/auth/users';
import type { TestShop } from '@/service/testing/testShop';

export const cashSale = documentInput('sale', { partyId: undefined, paymentMode: 'cash' });

/**
 * One device that several people use in turn, with the app's real services and sync client. Its files and stores remain
 * when the app restarts, and its network can be switched off.
 */
export async function openSharedDevice({ service, store, companyId }: TestShop) {
  let isOnline = true;
  const server = serve({
    fetch: (request, env) => {
      if (isOnline) return service.app.fetch(request, env);
      (env as HttpBindings).incoming.socket.destroy();
      return new Response(null, { status: 503 });
    },
    port: 0,
    hostname: 'localhost',
  }) as Server;
  await once(server, 'listening');
  const apiUrl = `http://localhost:${(server.address() as AddressInfo).port}`;

  const [secureStore, prefs] = [memoryStore(), memoryStore()];
  const files = new Map<string, CompanyDatabase>();
  async function openDatabase(id: string) {
    const file = files.get(id) ?? (await openTestDatabase());
    files.set(id, file);
    const close = () => file.disconnect();
    return new Proxy(file, {
      get: (target, name) => (name === 'close' ? close : Reflect.get(target, name, target)),
    });
  }

  /** Signs in without a password, since checking passwords is slow. */
  const signIn: PlatformFetch = async (_, { body }: FetchInit = {}) => {
    const { email, device } = JSON.parse(`${body}`);
    return Response.json(startSession(store, userByEmail(store, email)?.id ?? '', device));
  };

  let run = { isOver: false };
  function startApp(): CoreServices {
    const thisRun = { isOver: false };
    run = thisRun;
    const send: PlatformFetch = (url, init) => {
      if (thisRun.isOver) throw new TypeError('the app is gone');
      return url.endsWith('/auth/login') ? signIn(url, init) : fetch(url, init);
    };
    return createCoreServices(testPlatform({ apiUrl, fetch: send, secureStore, prefs, openDatabase }));
  }
  let core = startApp();
  let open: { readonly session: CompanySession; leave(): void } | null = null;

  async function enter(): Promise<CompanySession> {
    const { me } = core.session.getState();
    const membership = me?.memberships.find((one) => one.companyId === companyId);
    if (!me || !membership) throw new Error('nobody is signed in');
    const { opened, leave } = core.files.enter(companyId, () => openCompany(core, membership, me.user.id));
    open = { session: await opened, leave };
    return open.session;
  }
  function leave() {
    open?.leave();
    open = null;
    core.sendLeftovers();
  }

  return {
    get core() {
      return core;
    },
    get books() {
      if (!open) throw new Error('the company is closed');
      return open.session.data;
    },
    /** Whether a user is signed in, as far as the app knows. */
    get isSignedIn() {
      return core.session.getState().me !== null;
    },
    file: async () => files.get(companyId) ?? openDatabase(companyId),

    /**
     * Signs in, and opens the company. Retries for up to ten seconds: the first request may use a connection that broke
     * when the network was off.
     */
    async signIn(name: string) {
      const credentials = { email: `${name}@example.in`, password: '' };
      await vi.waitFor(() => core.session.getState().signIn(credentials), 10_000);
      await enter();
    },

    leave,

    /** Signs out as the app does: the company closes once nobody is signed in. */
    async signOut() {
      await core.session.getState().signOut();
      await core.session.getState().answerLeaving(true);
      leave();
    },

    /** Ends the app in the middle of its work, and starts it again. */
    async kill() {
      run.isOver = true;
      await files.get(companyId)?.disconnect();
      open = null;
      core = startApp();
      await vi.waitFor(() => {
        if (core.session.getState().status === 'loading') throw new Error('still starting');
      }, 10_000);
      if (core.session.getState().me) await enter();
    },

    setOnline(on: boolean) {
      isOnline = on;
      if (!on) server.closeAllConnections();
    },

    /** Saves a cash sale. Its number comes from the service or, e.g. without a network, from the device itself. */
    async sell(id: string): Promise<string> {
      const { finalizer, deviceId } = this.books;
      const { orgId, firmId } = shop;
      const request = { orgId, companyId, firmId, docType: 'sale', docDate: cashSale.docDate };
      const { fy, prefix, sole } = await finalizer.previewNumber(request);
      const cursors = await finalizer.sharedCursors(companyId);
      const ask = { deviceId, firmId, docType: 'sale', fy, prefix, cursors };
      const answer = await core.api.nextBillNumber(companyId, ask).catch(() => null);
      const { result, seriesId, n, number, letter, soleDevice } = answer ?? {};
      if (sole && soleDevice === false) await finalizer.noteShared(letter ?? '');
      const isIssued = result === 'issued' && seriesId && n && number;
      const issue = isIssued
        ? ({ kind: 'issued', seriesId, n, number } as const)
        : result === 'offline_series'
          ? ({ kind: 'letter', letter: letter ?? '', prefix } as const)
          : ({ kind: 'offline', prefix } as const);
      return (await finalizer.finalizeNew({ ...cashSale, issue }, { id })).number;
    },

    async close() {
      run.isOver = true;
      for (const file of files.values()) {
        await file.disconnect();
        await file.close();
      }
      server.close();
      server.closeAllConnections();
    },
  };
}
