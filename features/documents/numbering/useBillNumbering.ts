import { useEffect, useMemo, useRef, useState, useSyncExternalStore } from 'react';
import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import { useApi } from '@/core/app/accessors';
import { useCompanyScope } from '@/core/company/companyContext';
import { useRepoQuery } from '@/core/company/useRepoQuery';
import type { PlainMessageId } from '@/core/messages/useT';
import { useInFront } from '@/core/navigation/inFront';
import { SettingsRepository } from '@/data/company/settingsRepository';
import { InvoiceRepository } from '@/data/documents/invoiceRepository';
import type { NumberIssue, NumberPreview } from '@/data/finalizer/records';
import { SettingsRegistry } from '@/domain/settings/settingsRegistry';
import { isRealDay } from '@/domain/shared/dateShape';
import {
  fromFailedHandOut,
  fromHandOut,
  type NumberGap,
  type NumberNotice,
  type NumberTake,
  offlineNotice,
  offlinePath,
  parseTyped,
} from './numberTake';
import { ownerKey, type PrefixChoice, prefixInEffect, type SeriesOwner } from './prefixInEffect';
import { useEachMinute } from './useEachMinute';
import { answeredInTime, useReachable } from './useReachable';

/** What is to be numbered: `docType` is a type of document, "payment_in" or "payment_out". */
export interface NumberedRecord extends SeriesOwner {
  readonly docDate: string;
  /** Of a stored one, which takes a number only where it cannot keep its own. */
  readonly recordId?: string | null;
}

export interface NumberBox {
  readonly prefix: string;
  readonly value: string;
  readonly editable: boolean;
  readonly help: PlainMessageId;
  /** Why the number that was typed was refused. */
  readonly error: PlainMessageId | null;
  readonly set: (text: string) => void;
  readonly prefixes: {
    readonly show: boolean;
    /** The first is the empty text, for no prefix. */
    readonly options: readonly string[];
    readonly value: string;
    /** Null goes back to the firm's own. */
    readonly set: (prefix: string | null) => void;
  };
}

export interface BillNumbering {
  readonly preview: NumberPreview | null;
  /** The next save takes a number. */
  readonly takes: boolean;
  /** What the record would be numbered if it were saved now. */
  readonly number: string | null;
  readonly online: boolean;
  readonly notice: NumberNotice | null;
  /** The first notice is known. A form that is drawn sooner would be pushed down by it, from under a finger. */
  readonly settled: boolean;
  readonly box: NumberBox;
  /**
   * An editor whose state may be ahead of its last drawing names the record as it is now. `before` runs only where a number is
   * drawn: for a save that is refused, it would be missing from its series.
   */
  readonly take: (record?: NumberedRecord, before?: () => Promise<unknown>) => Promise<NumberTake>;
  readonly gap: NumberGap | null;
  readonly continueGap: () => void;
  readonly cancelGap: () => void;
  /** Call it when the record is stored. */
  readonly saved: () => void;
}

/** The service has given this number away. Were it not used after a refused save, the series would have a hole. */
interface KeptNumber {
  readonly series: string;
  readonly typed: string;
  readonly issue: Extract<NumberIssue, { kind: 'issued' }>;
}

interface NumberingState {
  readonly typed: string | null;
  /** Of the last save, until another number is typed. */
  readonly refused: PlainMessageId | null;
  readonly choice: PrefixChoice | null;
  readonly gap: NumberGap | null;
  readonly allowGap: boolean;
  /** The letter that the last bill was given, and the sync after which the service may have told otherwise. */
  readonly handover: { readonly letter: string; readonly syncedMs: number | null } | null;
  readonly kept: readonly KeptNumber[];
  /** What the save under way was given. */
  readonly taken: NumberIssue | null;
  readonly saves: number;
}

const untouched = { typed: null, refused: null, choice: null, gap: null, allowGap: false, taken: null };

const TYPED_DIGITS_MAX = 9;

/** These are about the number itself. */
const numberFaults = ['num_err_duplicate', 'num_err_typedInvalid'] as const;

/** Each is a call to the service, and a customer waits. */
const DRAWS_MAX = 5;

/** No form waits longer for its notice. */
const SETTLE_MS = 250;

const seriesOf = (owner: SeriesOwner, { fy, prefix }: NumberPreview) => `${ownerKey(owner)}:${fy}:${prefix}`;

const keptFor = ({ kept, typed }: NumberingState, series: string) =>
  kept.find((one) => one.series === series && (one.typed === (typed ?? '') || `${one.issue.n}` === typed))?.issue;

/** The number of a new document or payment: shown ahead, and taken when it is saved. */
export function useBillNumbering(args: NumberedRecord & { readonly active: boolean }): BillNumbering {
  const { firmId, docType, docDate, recordId } = args;
  const { data, status } = useCompanyScope();
  const { orgId, companyId, deviceId, finalizer } = data;
  const api = useApi();
  const connected = useSyncExternalStore(status.subscribe, () => status.get().connected);
  const syncedMs = useSyncExternalStore(status.subscribe, () => status.get().lastSyncedAt?.getTime() ?? null);
  const { data: settings } = useRepoQuery(SettingsRepository.allQuery(companyId), SettingsRepository.mapAll);
  const hours = SettingsRegistry.intValue(settings, 'numbering.offline_hours');
  const stored = useRepoQuery(InvoiceRepository.docPrefixesQuery(companyId), InvoiceRepository.mapDocPrefixes);

  // The answer to the gap question saves again in the same tick, so nothing here may wait for the next drawing.
  const [store] = useState(() =>
    createStore<NumberingState>(() => ({ ...untouched, handover: null, kept: [], saves: 0 })),
  );
  const state = useStore(store);
  const { choice, gap, saves } = state;
  const [seen, setSeen] = useState<{ readonly preview: NumberPreview; readonly saves: number } | null>(null);
  const preview = seen?.preview ?? null;
  // What was seen before a save tells nothing of the record that it left.
  const active = args.active && (!recordId || (seen?.saves === saves && preview?.own?.stays === false));
  const [reachable, setReachable] = useReachable(useInFront() && active);
  const online = reachable ?? connected;
  const minute = useEachMinute(active && !online);

  const prefixes = useMemo(
    () => prefixInEffect(stored.data, { firmId, docType }, choice),
    [stored.data, firmId, docType, choice],
  );

  const ready = args.active && firmId !== '' && !stored.isLoading && isRealDay(docDate);
  // biome-ignore lint/correctness/useExhaustiveDependencies: a save or a sync may have moved the series on
  useEffect(() => {
    if (!ready) return;
    let wanted = true;
    finalizer.previewNumber({ orgId, companyId, firmId, docType, docDate, recordId, prefix: prefixes.value }).then(
      (next) => {
        const now = { preview: next, saves };
        if (wanted) setSeen((last) => (JSON.stringify(last) === JSON.stringify(now) ? last : now));
      },
      () => wanted && setSeen(null),
    );
    return () => {
      wanted = false;
    };
  }, [finalizer, orgId, companyId, ready, firmId, docType, docDate, recordId, prefixes.value, saves, syncedMs]);

  const [settled, setSettled] = useState(false);
  if (!settled && preview && (connected || reachable !== null)) setSettled(true);
  useEffect(() => {
    if (!active) return;
    const timer = setTimeout(() => setSettled(true), SETTLE_MS);
    return () => clearTimeout(timer);
  }, [active]);

  const latest = useRef({ args, online, hours, stored });
  latest.current = { args, online, hours, stored };

  const actions = useMemo(() => {
    async function ask(record: NumberedRecord, before?: () => Promise<unknown>): Promise<NumberTake> {
      const { firmId, docType, docDate, recordId } = record;
      const { online, hours, stored } = latest.current;
      const asked = store.getState();
      const prefix = stored.isLoading ? undefined : prefixInEffect(stored.data, record, asked.choice).value;
      // The preview on screen may still be that of another date, and so of another year's series.
      const preview = await finalizer.previewNumber({ orgId, companyId, firmId, docType, docDate, recordId, prefix });
      if (preview.own?.stays) return { kind: 'keep' };
      await before?.();
      const series = seriesOf(record, preview);
      const kept = keptFor(asked, series);
      if (kept) return { kind: 'issue', issue: kept, handover: null };

      const facts = { hours, lastSyncedAt: status.get().lastSyncedAt ?? null, now: new Date(), preview };
      const typed = parseTyped(online ? asked.typed : null);
      if (!typed.ok) return { kind: 'refuse', message: 'num_err_typedInvalid' };
      // Also once others share the numbers: what somebody saved before may still wait here for them to sign in.
      const cursors = await finalizer.sharedCursors(companyId);
      const request = { deviceId, firmId, docType, fy: preview.fy, prefix: preview.prefix, cursors };
      const wish = typed.n !== null && { typedNumber: typed.n, allowGap: asked.allowGap };
      const draw = () =>
        answeredInTime(api.nextBillNumber(companyId, { ...request, ...wish })).then(async (reply) => {
          if (preview.sole && reply.soleDevice === false) await finalizer.noteShared(reply.letter);
          return fromHandOut(reply, preview.prefix);
        }, fromFailedHandOut);
      // A record may have come to this year with its number, and its upload still be on its way.
      const isTaken = async (answer: NumberTake | null) =>
        answer?.kind === 'issue' &&
        answer.issue.kind === 'issued' &&
        (await finalizer.isNumberUsed({ companyId, firmId, docType, fy: preview.fy }, answer.issue.number));
      let answer = await draw();
      for (let draws = 1; await isTaken(answer); draws++) {
        // The device knows by itself which number is free.
        if (draws === DRAWS_MAX) return offlinePath(facts);
        answer = await draw();
      }
      setReachable(answer !== null);
      if (!answer) return offlinePath(facts);

      if (answer.kind === 'gap') store.setState({ gap: { from: answer.from, to: answer.to } });
      if (answer.kind === 'issue') {
        const { issue } = answer;
        const syncedMs = status.get().lastSyncedAt?.getTime() ?? null;
        const handover = answer.handover === null ? null : { letter: answer.handover, syncedMs };
        const fresh = issue.kind === 'issued' ? [{ series, typed: asked.typed ?? '', issue }] : [];
        store.setState((last) => ({ handover, kept: [...last.kept, ...fresh] }));
      }
      return answer;
    }

    return {
      async take(record: NumberedRecord = latest.current.args, before?: () => Promise<unknown>) {
        const answer = await ask(record, before).finally(() => store.setState({ allowGap: false }));
        const refused = answer.kind === 'refuse' && numberFaults.find((fault) => fault === answer.message);
        store.setState({ taken: answer.kind === 'issue' ? answer.issue : null, refused: refused || null });
        return answer;
      },
      continueGap: () => store.setState({ allowGap: true, gap: null }),
      cancelGap: () => store.setState({ allowGap: false, gap: null }),
      saved: () =>
        store.setState(({ kept, taken, saves }) => ({
          ...untouched,
          kept: kept.filter(({ issue }) => issue !== taken),
          saves: saves + 1,
        })),
      setTyped: (text: string) =>
        store.setState({ typed: text.replace(/\D/g, '').slice(0, TYPED_DIGITS_MAX), refused: null }),
      setPrefix: (value: string | null) =>
        store.setState({ choice: value === null ? null : { key: ownerKey(latest.current.args), value } }),
    };
  }, [api, companyId, deviceId, finalizer, orgId, setReachable, status, store]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: each minute there is less time left to bill offline
  return useMemo(() => {
    const { setTyped, setPrefix, ...rest } = actions;
    const kept = preview && keptFor(state, seriesOf({ firmId, docType }, preview));
    const given = state.handover?.syncedMs === syncedMs && state.handover?.letter;
    // Until the next sync a letter that was just given has no number here that could be announced.
    const letter = preview?.offlineMode === 'letter' && (preview.otherSole ? preview.letter : given);
    const ownSeries = !online || Boolean(letter);
    const { value, number } = shownNumber(preview, kept, !ownSeries, state.typed);
    const handover = letter
      ? ({ tone: 'info', message: 'num_handover', values: { letter, number: `${number}` } } as const)
      : null;
    const lastSyncedAt = syncedMs === null ? null : new Date(syncedMs);
    const byRule = online || kept ? handover : offlineNotice({ hours, lastSyncedAt, now: new Date(), preview });
    const notice = (byRule?.tone === 'negative' ? null : renumbered(preview, { firmId, number })) ?? byRule;
    return {
      ...rest,
      preview,
      takes: active,
      number,
      online,
      notice: active ? notice : null,
      settled: settled || !active,
      gap,
      box: {
        prefix: preview?.prefix ?? '',
        value,
        editable: active && !ownSeries,
        help: ownSeries ? (online ? 'num_numberOwn' : 'num_numberOffline') : 'num_numberHelp',
        error: state.refused,
        set: setTyped,
        prefixes: { ...prefixes, show: active && prefixes.options.length > 1, set: setPrefix },
      },
    };
  }, [actions, active, docType, firmId, gap, hours, minute, online, prefixes, preview, settled, state, syncedMs]);
}

/** Tells of a stored record that is moved into a year in which another one bears its number. */
function renumbered(
  preview: NumberPreview | null,
  { firmId, number }: { readonly firmId: string; readonly number: string | null },
): NumberNotice | null {
  if (!preview?.own || preview.own.firmId !== firmId || !number) return null;
  return { tone: 'info', message: 'num_renumbered', values: { fy: preview.fy, own: preview.own.number, number } };
}

/** `value` stands in the box, which holds only the counter of a series that all devices share; `number` is the whole. */
function shownNumber(
  preview: NumberPreview | null,
  kept: KeptNumber['issue'] | null | undefined,
  shared: boolean,
  typed: string | null,
) {
  if (!preview) return { value: '', number: null };
  if (kept) return { value: shared ? (typed ?? `${kept.n}`) : kept.number, number: kept.number };
  if (!shared) return { value: preview.offline, number: preview.offline || null };
  return { value: typed ?? `${preview.next}`, number: typed ? `${preview.prefix}${typed}` : preview.number };
}
