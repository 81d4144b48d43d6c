import type { AllocationRow } from '@/domain/documents/allocation';
import type { Row } from '../store/database';
import { int, str } from '../store/rowReaders';
import type { OperationOptions } from './context';
import { FinalizeException } from './failures';

/**
 * Optimistic locking: the stored state that a form was filled from. With it, a save does not overwrite what others have
 * saved since.
 */
export interface FilledFrom {
  /** The result of `versionOf`. */
  readonly version?: string;
  /**
   * The linked bills that the form showed. A save only changes the links that the user has changed, and keeps what
   * other devices have stored in the meantime.
   */
  readonly links?: readonly AllocationRow[];
}

export interface AmendOptions extends OperationOptions {
  readonly filledFrom?: FilledFrom;
}

/**
 * The version of a record, which changes with each edit. It includes the time of the edit, since two offline devices
 * may both save a revision 2.
 */
export function versionOf({ revision, amendedAt }: { readonly revision: number; readonly amendedAt: string | null }) {
  return `${revision} ${amendedAt ?? ''}`.trim();
}

export const storedVersion = (record: Row): string =>
  versionOf({ revision: int(record, 'revision') ?? 1, amendedAt: str(record, 'amended_at') });

/**
 * Whether a save was refused because the record, or another return of the same bill, was changed since the form was
 * filled.
 */
export const isOvertaken = (error: unknown): boolean =>
  error instanceof FinalizeException && error.refusal.code === 'changed_elsewhere';

/** Refuses to save a form if the record was changed since the form was filled. */
export function assertVersion(stored: Row, { version }: FilledFrom = {}): void {
  if (version !== undefined && version !== storedVersion(stored)) throw new FinalizeException('changed_elsewhere');
}
