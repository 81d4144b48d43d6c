import { useEffect, useMemo, useRef, useState, useSyncExternalStore } from 'react';
import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import { useApi } from '@/core/app/accessors';
import { useCompanyScope } from '@/core/company/companyContext';
import { useCan } from '@/core/company/permissions';
import { useRepoQuery } from '@/core/company/useRepoQuery';
import type { PlainMessageId } from '@/core/messages/useT';
import { useInFront } from '@/core/navigation/inFront';
import { SettingsRepository } from '@/data/company/settingsRepository';
import { InvoiceRepository } from '@/data/documents/invoiceRepository';
import type { NumberIssue, NumberPreview } from '@/data/finalizer/records';
import { Perm } from '@/domain/company/permissions';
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

/** The record to number. `docType` is a type of document, "payment_in" or "payment_out". */
export interface NumberedRecord extends SeriesOwner {
  readonly docDate: string;
  /** The record's id if it is already stored. It then keeps its number if possible. */
  readonly recordId?: string | null;
}

export interface NumberBox {
  readonly prefix: string;
  readonly value: string;
  readonly editable: boolean;
  readonly help: PlainMessageId;
  /** Why the typed number was refused. */
  readonly error: PlainMessageId | null;
  readonly set: (text: string) => void;
  readonly prefixes: {
    readonly show: boolean;
    /** The first option is the empty text, for no prefix. */
    readonly options: readonly string[];
    readonly value: string;
    /** Picks a prefix for this record only. With null, the record has the firm's selected prefix again. */
    readonly set: (prefix: string | null) => void;
  };
}

export interface BillNumbering {
  readonly preview: NumberPreview | null;
  /** Whether the next save takes a number. */
  readonly takes: boolean;
  /** The number that the record will probably get. */
  readonly number: string | null;
  readonly online: boolean;
  readonly notice: NumberNotice | null;
  /**
   * Whether the form can be shown. False for at most `SETTLE_MS`, until it is known whether a notice appears above the
   * form: a later notice would push the form down while the user taps on it.
   */
  readonly settled: boolean;
  readonly box: NumberBox;
  /**
   * Takes a number for a save, or lets a stored record keep its own. `before` runs before a new number is taken. It
   * must throw if the save would be refused: an unused number would leave a gap.
   */
  readonly take: (record?: NumberedRecord, before?: () => Promise<unknown>) => Promise<NumberTake>;
  readonly gap: NumberGap | null;
  readonly continueGap: () => void;
  readonly cancelGap: () => void;
  /** Must be called once the record is stored. */
  readonly saved: () => void;
}

/**
 * A number that the service has issued, but that no stored record has yet. A later save uses it, as the series would
 * otherwise have a gap.
 */
interface KeptNumber {
  readonly series: string;
  readonly typed: string;
  readonly issue: Extract<NumberIssue, { kind: 'issued' }>;
}

interface NumberingState {
  readonly typed: string | null;
  /** Why the number of the last save was refused. Null once another number is typed. */
  readonly refused: PlainMessageId | null;
  readonly choice: PrefixChoice | null;
  readonly gap: NumberGap | null;
  readonly allowGap: boolean;
  /**
   * The letter that the service told this device to use in its numbers. Valid until the next sync: `syncedMs` is the
   * time of the last sync before the letter was received.
   */
  readonly handover: { readonly letter: string; readonly syncedMs: number | null } | null;
  readonly kept: readonly KeptNumber[];
  /** The number taken by the save under way. */
  readonly taken: NumberIssue | null;
  readonly saves: number;
}

const untouched = { typed: null, refused: null, choice: null, gap: null, allowGap: false, taken: null };

/** Refusals of the typed number itself, which are shown at its box. */
const numberFaults = ['num_err_duplicate', 'num_err_typedInvalid'] as const;

/**
 * How many numbers are requested for one record at most, if each issued number turns out to be used. The customer waits
 * for each request.
 */
const REQUESTS_MAX = 5;

/**
 * The longest time that a form stays hidden while the app finds out whether to show a notice about the number above it.
 */
const SETTLE_MS = 250;

const seriesOf = (owner: SeriesOwner, { fy, prefix }: NumberPreview) => `${ownerKey(owner)}:${fy}:${prefix}`;

const keptFor = ({ kept, typed }: NumberingState, series: string) =>
  kept.find((one) => one.series === series && (one.typed === (typed ?? '') || `${one.issue.n}` === typed))?.issue;

/** The number of a document or payment: shown in advance, and taken when the record is saved. */
export function useBillNumbering(args: NumberedRecord & { readonly active: boolean }): BillNumbering {
  const { firmId, docType, docDate, recordId } = args;
  const { data, status } = useCompanyScope();
  const { orgId, companyId, deviceId, finalizer } = data;
  const api = useApi();
  const connected = useSyncExternalStore(status.subscribe, () => status.get().connected);
  const syncedMs = useSyncExternalStore(status.subscribe, () => status.get().lastSyncedAt?.getTime() ?? null);
  const { data: settings } = useRepoQuery(SettingsRepository.allQuery(companyId), SettingsRepository.mapAll);
  const hours = SettingsRegistry.intValue(settings, 'numbering.offline_hours');
  const maySet = useCan(Perm.settingsManage);
  const stored = useRepoQuery(InvoiceRepository.docPrefixesQuery(companyId), InvoiceRepository.mapDocPrefixes);

  // A store instead of React state: when the user accepts a gap in the numbers, the editor saves again before the next
  // render.
  const [store] = useState(() =>
    createStore<NumberingState>(() => ({ ...untouched, handover: null, kept: [], saves: 0 })),
  );
  const state = useStore(store);
  const { choice, gap, saves } = state;
  const [lastPreview, setLastPreview] = useState<{ readonly preview: NumberPreview; readonly saves: number } | null>(
    null,
  );
  const preview = lastPreview?.preview ?? null;
  // A stored record needs a new number only if it cannot keep its own, e.g. because its firm was changed.
  // `preview.own.stays` is false then. A preview from before the last save does not count, since that save may have
  // given the record its new number.
  const active = args.active && (!recordId || (lastPreview?.saves === saves && preview?.own?.stays === false));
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
    let isCurrent = true;
    finalizer.previewNumber({ orgId, companyId, firmId, docType, docDate, recordId, prefix: prefixes.value }).then(
      (next) => {
        const now = { preview: next, saves };
        if (isCurrent) setLastPreview((last) => (JSON.stringify(last) === JSON.stringify(now) ? last : now));
      },
      () => isCurrent && setLastPreview(null),
    );
    return () => {
      isCurrent = false;
    };
  }, [finalizer, orgId, companyId, ready, firmId, docType, docDate, recordId, prefixes.value, saves, syncedMs]);

  const [settled, setSettled] = useState(false);
  if (!settled && preview && (connected || reachable !== null)) setSettled(true);
  useEffect(() => {
    if (!active) return;
    const timer = setTimeout(() => setSettled(true), SETTLE_MS);
    return () => clearTimeout(timer);
  }, [active]);

  const latest = useRef({ args, online, hours, maySet, stored });
  latest.current = { args, online, hours, maySet, stored };

  const actions = useMemo(() => {
    async function ask(record: NumberedRecord, before?: () => Promise<unknown>): Promise<NumberTake> {
      const { firmId, docType, docDate, recordId } = record;
      const { online, hours, maySet, stored } = latest.current;
      const stateNow = store.getState();
      const prefix = stored.isLoading ? undefined : prefixInEffect(stored.data, record, stateNow.choice).value;
      // Reads a new preview: the one on screen may still be for another date, and so for another year's series.
      const preview = await finalizer.previewNumber({ orgId, companyId, firmId, docType, docDate, recordId, prefix });
      if (preview.own?.stays) return { kind: 'keep' };
      await before?.();
      const series = seriesOf(record, preview);
      const kept = keptFor(stateNow, series);
      if (kept) return { kind: 'issue', issue: kept, handover: null };

      const facts = { hours, lastSyncedAt: status.get().lastSyncedAt ?? null, now: new Date(), preview, maySet };
      const typed = parseTyped(online ? stateNow.typed : null);
      if (!typed.ok) return { kind: 'refuse', message: 'num_err_typedInvalid' };
      // Sends the counters of the shared series that this device has not uploaded yet, so that no number is issued
      // twice.
      const cursors = await finalizer.sharedCursors(companyId);
      const request = { deviceId, firmId, docType, fy: preview.fy, prefix: preview.prefix, cursors };
      const typedFields = typed.n !== null && { typedNumber: typed.n, allowGap: stateNow.allowGap };
      const requestNumber = () =>
        answeredInTime(api.nextBillNumber(companyId, { ...request, ...typedFields })).then(async (reply) => {
          if (preview.sole && reply.soleDevice === false) await finalizer.noteShared(reply.letter);
          return fromHandOut(reply, preview.prefix);
        }, fromFailedHandOut);
      // Whether a record on this device already has the issued number. The service only knows records that were
      // uploaded.
      const isTaken = async (answer: NumberTake | null) =>
        answer?.kind === 'issue' &&
        answer.issue.kind === 'issued' &&
        (await finalizer.isNumberUsed({ companyId, firmId, docType, fy: preview.fy }, answer.issue.number));
      let answer = await requestNumber();
      for (let requests = 1; await isTaken(answer); requests++) {
        // Numbers the record as if offline. The finalizer then finds a number that no record on this device has.
        if (requests === REQUESTS_MAX) return offlinePath(facts);
        answer = await requestNumber();
      }
      setReachable(answer !== null);
      if (!answer) return offlinePath(facts);

      if (answer.kind === 'gap') store.setState({ gap: { from: answer.from, to: answer.to } });
      if (answer.kind === 'issue') {
        const { issue } = answer;
        const syncedMs = status.get().lastSyncedAt?.getTime() ?? null;
        const handover = answer.handover === null ? null : { letter: answer.handover, syncedMs };
        const issuedNow = issue.kind === 'issued' ? [{ series, typed: stateNow.typed ?? '', issue }] : [];
        store.setState((last) => ({ handover, kept: [...last.kept, ...issuedNow] }));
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
      setTyped: (text: string) => store.setState({ typed: text.trim(), refused: null }),
      setPrefix: (value: string | null) =>
        store.setState({ choice: value === null ? null : { key: ownerKey(latest.current.args), value } }),
    };
  }, [api, companyId, deviceId, finalizer, orgId, setReachable, status, store]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: each minute there is less time left to bill offline
  return useMemo(() => {
    const { setTyped, setPrefix, ...rest } = actions;
    const kept = preview && keptFor(state, seriesOf({ firmId, docType }, preview));
    const givenLetter = state.handover?.syncedMs === syncedMs && state.handover?.letter;
    // Right after the service has given this device a letter, `offlineMode` may not be "letter" yet. The next number
    // with that letter is then unknown, so it cannot be shown.
    const letter = preview?.offlineMode === 'letter' && (preview.otherSole ? preview.letter : givenLetter);
    const ownSeries = !online || Boolean(letter);
    const { value, number } = shownNumber(preview, kept, !ownSeries, state.typed);
    const handover = letter
      ? ({
          tone: 'info',
          message: 'num_handover',
          values: { letter, number: `${number}`, maySet: String(maySet) },
        } as const)
      : null;
    const lastSyncedAt = syncedMs === null ? null : new Date(syncedMs);
    const seriesNotice =
      online || kept ? handover : offlineNotice({ hours, lastSyncedAt, now: new Date(), preview, maySet });
    const notice = (seriesNotice?.tone === 'negative' ? null : renumbered(preview, { firmId, number })) ?? seriesNotice;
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
        help: numberHelp({ ownSeries, online, maySet }),
        error: state.refused,
        set: setTyped,
        prefixes: { ...prefixes, show: active && prefixes.options.length > 1, set: setPrefix },
      },
    };
  }, [
    actions,
    active,
    docType,
    firmId,
    gap,
    hours,
    maySet,
    minute,
    online,
    prefixes,
    preview,
    settled,
    state,
    syncedMs,
  ]);
}

/** The help text of the number field. Only users who may change the settings can remove a lost device there. */
function numberHelp({ ownSeries, online, maySet }: Record<'ownSeries' | 'online' | 'maySet', boolean>): PlainMessageId {
  if (!ownSeries) return 'num_numberHelp';
  if (!online) return 'num_numberOffline';
  return maySet ? 'num_numberOwn' : 'num_numberOwnAsk';
}

/**
 * Returns the notice that a stored record gets a new number, because it cannot keep its own in the year of its new
 * date.
 */
function renumbered(
  preview: NumberPreview | null,
  { firmId, number }: { readonly firmId: string; readonly number: string | null },
): NumberNotice | null {
  if (!preview?.own || preview.own.firmId !== firmId || !number) return null;
  return { tone: 'info', message: 'num_renumbered', values: { fy: preview.fy, own: preview.own.number, number } };
}

/**
 * Returns the complete number, e.g. INV-43, and the text for its input box. In the series that all devices share, the
 * box leaves out the prefix and only has 43.
 */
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
