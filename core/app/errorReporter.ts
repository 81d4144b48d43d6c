import type { ClientErrorEntry } from '../api/diagnostics';

export interface ErrorReport {
  readonly source: string;
  readonly message: string;
  readonly detail?: string | null;
  readonly level?: 'error' | 'warn';
  readonly companyId?: string;
}

export interface ErrorReporter {
  report(report: ErrorReport): void;
  /**
   * Sends up to 50 waiting reports now, unless a request is running already. Resolves when the request has ended, even
   * if it failed.
   */
  flush(): Promise<void>;
}

interface ReporterOptions {
  /** Resolves to "off" if the service accepts no error reports. */
  send(entries: readonly ClientErrorEntry[]): Promise<'ok' | 'off'>;
  context(): { readonly platform: string; readonly appVersion: string; readonly deviceId?: string | null };
  readonly flushAfterMs?: number;
  readonly retryAfterMs?: number;
  readonly maxBuffered?: number;
  now?(): Date | number;
  setTimer?(run: () => void, ms: number): unknown;
  clearTimer?(timer: unknown): void;
}

const BATCH_SIZE = 50;
const MESSAGE_LENGTH = 2000;
const DETAIL_LENGTH = 8000;

/** Removes the secret token from the path of a request for an invitation. */
const withoutInvitation = (text: string) => text.replace(/(\/v1\/invitations\/)[^/?\s]+/g, '$1…');

export const noopErrorReporter: ErrorReporter = { report() {}, async flush() {} };

/**
 * Collects the app's errors and sends them to the service in small batches. A repeated error becomes one entry with a
 * count.
 */
export function createErrorReporter({
  send,
  context,
  flushAfterMs = 3000,
  retryAfterMs = 30_000,
  maxBuffered = 200,
  now = () => new Date(),
  setTimer = (run, ms) => setTimeout(run, ms),
  clearTimer = (timer) => clearTimeout(timer as ReturnType<typeof setTimeout>),
}: ReporterOptions): ErrorReporter {
  const buffer = new Map<string, ClientErrorEntry>();
  let isSwitchedOff = false;
  let sending: Promise<void> | null = null;
  let pending: { readonly timer: unknown } | null = null;

  function flushIn(ms: number) {
    pending ??= {
      timer: setTimer(() => {
        pending = null;
        void flush();
      }, ms),
    };
  }

  /**
   * Adds an error to the buffer. If the buffer already has an entry for the same error, only the entry's count grows.
   */
  function addToBuffer(key: string, entry: ClientErrorEntry) {
    const existing = buffer.get(key);
    const [oldest] = buffer.keys();
    if (!existing && oldest !== undefined && buffer.size >= maxBuffered) buffer.delete(oldest);
    buffer.set(key, existing ? { ...existing, count: existing.count + entry.count } : entry);
  }

  async function deliver(batch: readonly [string, ClientErrorEntry][]) {
    try {
      if ((await send(batch.map(([, entry]) => entry))) === 'off') {
        isSwitchedOff = true;
        buffer.clear();
      } else if (buffer.size > 0) {
        flushIn(0);
      }
    } catch {
      for (const [key, entry] of batch) addToBuffer(key, entry);
      flushIn(retryAfterMs);
    } finally {
      sending = null;
    }
  }

  async function flush() {
    if (sending !== null) return sending;
    if (isSwitchedOff || buffer.size === 0) return;
    if (pending) clearTimer(pending.timer);
    pending = null;
    const batch = [...buffer].slice(0, BATCH_SIZE);
    for (const [key] of batch) buffer.delete(key);
    sending = deliver(batch);
    return sending;
  }

  return {
    report({ source, message, detail, level = 'error', companyId }) {
      if (isSwitchedOff) return;
      const { platform, appVersion, deviceId } = context();
      const entry: ClientErrorEntry = {
        at: new Date(now()).toISOString(),
        level,
        source,
        message: withoutInvitation(message).slice(0, MESSAGE_LENGTH),
        ...(detail ? { detail: withoutInvitation(detail).slice(0, DETAIL_LENGTH) } : {}),
        platform,
        app_version: appVersion,
        ...(deviceId ? { device_id: deviceId } : {}),
        ...(companyId ? { company_id: companyId } : {}),
        count: 1,
      };
      addToBuffer([source, entry.message, companyId ?? ''].join('\0'), entry);
      flushIn(flushAfterMs);
    },
    flush,
  };
}
