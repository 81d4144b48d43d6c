import { createHash } from 'node:crypto';
import type { RejectionReason } from '@/data/rejections/reasons';
import type { RowData } from '../store/companyRows';
import type { Store } from '../store/store';
import { keepListsOne } from './listEdits';
import { Refusal, tellRefusal } from './refusals';
import { checkChanges } from './rules/changes';
import { checkCheques } from './rules/cheques';
import { checkClosedBooks } from './rules/closedBooks';
import { checkConversions } from './rules/conversions';
import { checkCounters } from './rules/counters';
import { checkFormerReversed } from './rules/formerState';
import { checkGodowns } from './rules/godowns';
import { keepWhatIsInUse } from './rules/inUse';
import { tellSameCodes } from './rules/itemCodes';
import { checkOwnPostings } from './rules/ownPostings';
import { leaveDeletedGroups } from './rules/partyGroups';
import { rememberPast } from './rules/past';
import { checkPoints } from './rules/points';
import { checkPostings } from './rules/postings';
import { checkOnFile, checkRecords } from './rules/records';
import { checkStandsOnRefused, keepOfRefused } from './rules/refusedRows';
import { tellReturnedApart } from './rules/returnedApart';
import { checkRights } from './rules/rights';
import { checkSerials, tellSoldTwice } from './rules/serials';
import { keepOneTax } from './rules/taxGroups';
import { checkTies } from './rules/ties';
import { type AppliedChange, type Sender, Upload } from './upload';
import { type Change, changesOf, misfitOf, type UploadBody } from './uploadBody';
import { answeredUpload, answerUpload, type SyncedDevice } from './uploads';
import { writeChanges } from './writeChanges';

export interface ReceivedUpload {
  readonly device: SyncedDevice;
  readonly userId: string;
  /** Empty when the upload was refused. */
  readonly changes: readonly AppliedChange[];
  /** The notice that tells the device about the refusal. */
  readonly refusal: RowData | null;
}

/** Called for every new upload, inside its transaction. */
export type UploadListener = (upload: ReceivedUpload) => void;

/**
 * Hash by which an upload is recognised if it is sent again. The op ids alone are not enough, since they start anew
 * when a device recreates its database.
 */
function digestOf({ ops }: UploadBody): string {
  // Leaves out the `hlc`: for a change without one, the device sends the current time, so the hash of a repeated upload
  // would differ.
  const content = ops.map(({ op_id, table, op, row_id, data }) => [op_id, table, op, row_id, data]);
  return createHash('sha256').update(JSON.stringify(content)).digest('base64url');
}

interface ReceiveOptions {
  readonly listeners: readonly UploadListener[];
  /** Refuses the transaction for this reason, whatever it contains. */
  readonly refuse?: RejectionReason;
}

/**
 * Accepts one local transaction of a device as a whole, or refuses it as a whole and stores a notice with the reason
 * for the device.
 */
export function receiveUpload(
  store: Store,
  sender: Sender,
  body: UploadBody,
  { listeners, refuse }: ReceiveOptions,
): { applied: number; rejected: number } {
  const { companyId, userId } = sender;
  const digest = digestOf(body);
  return store.transaction(() => {
    const all = body.ops.length;
    const answered = answeredUpload(store, sender, digest);
    if (answered) return answered.refused ? { applied: 0, rejected: all } : { applied: all, rejected: 0 };

    const changes = changesOf(store, companyId, body);
    let applied: AppliedChange[] = [];
    let refusal: Refusal | null = null;
    try {
      if (refuse) throw new Refusal(refuse, 'This refusal was asked for.');
      applied = store.transaction(() => apply(store, sender, changes));
    } catch (error) {
      if (!(error instanceof Refusal)) throw error;
      refusal = error;
    }
    answerUpload(store, sender, digest, refusal !== null);
    const notice = refusal && tellRefusal(store, refusal, { sender, changes });
    if (refusal) keepOfRefused(store, sender, changes);
    for (const listener of listeners) listener({ device: sender, userId, changes: applied, refusal: notice });
    return refusal ? { applied: 0, rejected: all } : { applied: all, rejected: 0 };
  });
}

/** The first check that fails gives the reason, so checks with more precise reasons come first. */
const checks = [
  checkOnFile,
  checkRights,
  checkRecords,
  checkClosedBooks,
  checkStandsOnRefused,
  checkCounters,
  checkPostings,
  checkCheques,
  checkConversions,
  checkChanges,
  checkTies,
  tellSameCodes,
  checkSerials,
  tellSoldTwice,
  tellReturnedApart,
  checkFormerReversed,
  checkOwnPostings,
  checkPoints,
  checkGodowns,
];

/**
 * Writes the changes first, then checks the result, and is rolled back if a check fails. So the rules can read the
 * company's data as it would be after this upload.
 */
function apply(store: Store, sender: Sender, changes: readonly Change[]): AppliedChange[] {
  const invalid = changes.map(misfitOf).find(Boolean);
  if (invalid) throw new Refusal('validation_failed', invalid);
  const upload = new Upload(store, sender, writeChanges(store, sender, changes));
  for (const check of checks) check(upload);
  const adjusted = [keepWhatIsInUse, keepOneTax, leaveDeletedGroups, keepListsOne].flatMap((adjust) => adjust(upload));
  const applied = [...upload.written.filter(({ before, after }) => before || after), ...adjusted];
  rememberPast(upload, applied);
  return applied;
}
