import { useMemo, useState } from 'react';
import { mapRecordNames } from '@/data/assistant/recordNames';
import { LedgerQueries, type RejectedDocument } from '@/data/ledger/ledgerQueries';
import { openNoticeQuery, recreateAsDraft } from '@/data/rejections/notices';
import { needsAttention, onlyInforms } from '@/data/rejections/reasons';
import { type RefusedRecord, refusedNamesQuery, refusedRecord } from '@/data/rejections/refusedRecord';
import { RejectionHandler } from '@/data/rejections/rejectionHandler';
import { awayQuery, mapAway } from '@/data/unsent/waiting';
import { Perm } from '@/domain/company/permissions';
import { pricedAtCost } from '@/domain/documents/docTypeSets';
import { DocTypeSpecs } from '@/domain/documents/documentTypes';
import { Money } from '@/domain/money/money';
import { refusedAction, toUserError, type UserError } from '../api/userError';
import { useCompanyData } from '../company/companyContext';
import { usePermissions } from '../company/permissions';
import { allReads, useRepoQuery } from '../company/useRepoQuery';
import { useOneAtATime } from '../forms/oneAtATime';
import { type Formatter, type T, useFormatter } from '../messages/useT';
import type { PermissionTest } from '../navigation/destinationRules';
import { paths } from '../navigation/paths';
import {
  baseDocType,
  discardText,
  docTypeLabel,
  isDismissOnly,
  isEditNotice,
  noticeFix,
  reasonMessage,
  recreateUnlikelyToHelp,
} from './rejectionKinds';

export { buildDraftFromRejected, insertStatement } from '@/data/rejections/draftFromRejected';
export { RejectionHandler };

/** A refused change, as the inbox shows it. */
export interface RejectionRow {
  readonly id: string;
  readonly docType: string;
  readonly title: string;
  readonly number: string | null;
  /** Party, amount, goods and date of a record that the user has to enter again by hand. Null for all other records. */
  readonly summary: string | null;
  readonly reason: string;
  readonly fix: string;
  readonly serverNote: string | null;
  readonly when: string;
  /**
   * The notice only informs the user, e.g. about two saved items with the same code. Nothing was refused.
   */
  readonly informs: boolean;
  readonly suggestDiscard: boolean;
  readonly canRecreate: boolean;
  readonly dismissOnly: boolean;
  readonly discardLabel: string;
  /** What the question before "Discard" says. */
  readonly discardBody: string;
}

export type RejectionResult =
  /** `path` opens the draft in the editor. */
  | { readonly ok: true; readonly kind: 'recreated'; readonly path: string }
  | { readonly ok: true; readonly kind: 'discarded' }
  | { readonly ok: false; readonly error: UserError };

type Names = ReadonlyMap<string, string>;

function summaryOf({ partyId, amountMinor, date: day, goods }: RefusedRecord, names: Names, date: Formatter['date']) {
  const parts = [
    partyId && names.get(partyId),
    amountMinor !== 0n && new Money(amountMinor, 'INR').format({ symbol: '₹' }),
    ...goods.map(({ itemId, qty, unit = '' }) => `${names.get(itemId) ?? ''} × ${qty} ${unit}`.trim()),
    day && date(new Date(`${day}T00:00`), { day: 'numeric', month: 'short', year: 'numeric' }),
  ];
  return parts.filter(Boolean).join(' · ') || null;
}

const moment = { day: 'numeric', month: 'short', hour: 'numeric', minute: '2-digit' } as const;

/** The record of a notice, e.g. "Sale bill INV-7" or "Edit of Payment-in · 12". */
export function noticeTitle(
  { docType: kind, number, reason }: Pick<RejectedDocument, 'docType' | 'number' | 'reason'>,
  t: T,
): string {
  const docType = noticeType(kind, reason, t);
  return number ? `${docType}${isDismissOnly(kind) ? ' · ' : ' '}${number}` : docType;
}

function noticeType(kind: string, reason: string, t: T): string {
  const type = t(docTypeLabel(kind));
  return isEditNotice(kind) && !onlyInforms(reason) ? t('rej_editOf', { type }) : type;
}

/**
 * Whether the user may enter a refused document again. The form of a purchase also needs the right to see its prices.
 */
function mayRecreate(kind: string, can: PermissionTest): boolean {
  const spec = DocTypeSpecs.find(kind);
  return !spec || (can(spec.perm) && (!pricedAtCost(kind) || can(Perm.costView)));
}

export function rejectionRow(
  notice: RejectedDocument,
  { t, date }: Formatter,
  names: Names,
  can: PermissionTest,
): RejectionRow {
  const { id, docType: kind, reason, message, payload, rejectedAt, savedBy } = notice;
  // Some records have no number, e.g. transfers. Their notices store an empty text instead.
  const number = notice.number || null;
  const informs = onlyInforms(reason);
  const at = date(new Date(rejectedAt), moment);
  const when = informs ? at : t('rej_sentBack', { when: at });
  const dismissOnly = isDismissOnly(kind);
  const isAllowed = mayRecreate(kind, can);
  return {
    id,
    docType: noticeType(kind, reason, t),
    title: noticeTitle(notice, t),
    number,
    summary: summaryOf(refusedRecord(payload), names, date),
    // A missing reason arrives with the next download. Until then, the app only knows that the service has refused the
    // change.
    reason: t(reason ? reasonMessage(reason) : 'rej_reasonToCome'),
    // The usual advice is to recreate the document.
    fix: t(isAllowed || recreateUnlikelyToHelp(reason) ? noticeFix(kind, reason) : 'rej_fix_permission_denied'),
    serverNote: message?.trim() || null,
    informs,
    when: savedBy ? `${savedBy} · ${when}` : when,
    suggestDiscard: dismissOnly || recreateUnlikelyToHelp(reason),
    canRecreate: payload !== null && !dismissOnly && isAllowed,
    dismissOnly,
    discardLabel: t(dismissOnly ? 'rej_dismiss' : 'rejectionDiscard'),
    discardBody: t(discardText(kind, reason, isAllowed)),
  };
}

/** Path that opens a copy of the draft in an editor. Orders and returns have the same editors as bills. */
function copyPath(docType: string, draftId: string): string {
  const family = DocTypeSpecs.find(docType)?.side === 'purchases' ? paths.purchaseNew : paths.saleNew;
  return `${docType === 'expense' ? paths.expenseNew : family}?copy=${draftId}`;
}

const isAny = (rows: readonly unknown[]) => rows.length > 0;

/** Whether the server has refused a new record, and the user has not dealt with the notice yet. */
export const useIsRefused = (id: string) => useRepoQuery(openNoticeQuery(id), isAny);

const awayWorkQuery = awayQuery();

/** The inbox: changes that the server refused, and changes that wait until the user who saved them signs in again. */
export function useRejections() {
  const { db, hlc, deviceId, companyId } = useCompanyData();
  const formatter = useFormatter();
  const { can } = usePermissions();
  const query = LedgerQueries.rejectedDocumentsQuery(companyId);
  const refusals = useRepoQuery(query, LedgerQueries.mapRejectedDocuments);
  const awayWork = useRepoQuery(awayWorkQuery, mapAway);
  const notices = refusals.data;
  const namesOf = useMemo(() => refusedNamesQuery(notices.map(({ payload }) => refusedRecord(payload))), [notices]);
  const { data: names } = useRepoQuery(namesOf, mapRecordNames);
  const items = useMemo(
    () => notices.map((notice) => rejectionRow(notice, formatter, names, can)),
    [notices, formatter, names, can],
  );
  const [busyId, setBusyId] = useState<string | null>(null);
  const { run: runAlone } = useOneAtATime();

  async function run(id: string, action: () => Promise<RejectionResult>): Promise<RejectionResult> {
    const result = await runAlone(async () => {
      setBusyId(id);
      return action()
        .catch((error): RejectionResult => ({ ok: false, error: toUserError(error) }))
        .finally(() => setBusyId(null));
    });
    return result ?? { ok: false, error: { message: 'err_unknown', detail: 'busy' } };
  }

  const recreate = ({ id }: Pick<RejectionRow, 'id'>) =>
    run(id, async () => {
      const notice = notices.find((one) => one.id === id);
      if (!notice) throw new Error('rejected document not found');
      if (!mayRecreate(notice.docType, can)) return refusedAction('err_noPermission');
      const draftId = await recreateAsDraft(db, notice, { hlc, deviceId });
      return { ok: true, kind: 'recreated', path: copyPath(baseDocType(notice.docType), draftId) };
    });

  const confirmDiscard = ({ id }: Pick<RejectionRow, 'id'>) =>
    run(id, async () => {
      await new RejectionHandler({ db, deviceId, hlc }).discard(id);
      return { ok: true, kind: 'discarded' };
    });

  const count = notices.filter(({ reason }) => needsAttention(reason)).length;
  const countLabel = formatter.t('rej_count', { count });
  const reads = allReads(refusals, awayWork);
  return { ...reads, items, away: awayWork.data, count, countLabel, busyId, recreate, confirmDiscard } as const;
}
