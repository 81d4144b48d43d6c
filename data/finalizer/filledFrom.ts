import type { AllocationRow } from '@/domain/documents/allocation';
import type { Row } from '../store/database';
import { int, str } from '../store/rowReaders';
import type { OperationOptions } from './context';
import { FinalizeException } from './failures';

/** What a form showed when it was filled. A save that names it takes back nothing that others have done since. */
export interface FilledFrom {
  /** As `versionOf` gives it. */
  readonly version?: string;
  /** What the record settled. Links that the user left as they were stay as they are stored by now. */
  readonly links?: readonly AllocationRow[];
}

export interface AmendOptions extends OperationOptions {
  readonly filledFrom?: FilledFrom;
}

/**
 * Names the state that the last edit left a document, payment or transfer in. Printing, linking and syncing leave it alone.
 * The time belongs to it: two devices that knew nothing of each other may have counted up to the same revision.
 */
export function versionOf({ revision, amendedAt }: { readonly revision: number; readonly amendedAt: string | null }) {
  return `${revision} ${amendedAt ?? ''}`.trim();
}

export const storedVersion = (record: Row): string =>
  versionOf({ revision: int(record, 'revision') ?? 1, amendedAt: str(record, 'amended_at') });

/** Another edit was stored since the form was filled: the user has to see it first. */
export const isOvertaken = (error: unknown): boolean =>
  error instanceof FinalizeException && error.refusal.code === 'changed_elsewhere';

/** Refuses to write over an edit that the form has not shown. */
export function assertVersion(stored: Row, { version }: FilledFrom = {}): void {
  if (version !== undefined && version !== storedVersion(stored)) throw new FinalizeException('changed_elsewhere');
}
