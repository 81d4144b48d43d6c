import { useCan } from '@/core/company/permissions';
import type { PlainMessageId } from '@/core/messages/useT';
import { Perm } from '@/domain/company/permissions';
import { useSaleSettings } from '../documents/saleSettings';
import { changedOpening } from './changedOpening';

interface DatedOpening {
  readonly amountMinor: bigint | number;
  readonly asOf: string;
}

/** The date before which this user can't change opening balances or stock. Empty for users who can lock periods. */
export function useOpeningLock(): string {
  const mayReopen = useCan(Perm.periodsLock);
  const { lockBefore } = useSaleSettings();
  return mayReopen ? '' : lockBefore;
}

/** The error for a changed opening balance if its former or its new date is locked. */
export function openingLocked<Opening extends DatedOpening>(
  filled: Opening,
  typed: Opening,
  lockBefore: string,
): { readonly openingAmount?: PlainMessageId } {
  if (changedOpening(filled, typed) === null) return {};
  const isLocked = [filled, typed].some(({ amountMinor, asOf }) => Number(amountMinor) !== 0 && asOf < lockBefore);
  return isLocked ? { openingAmount: 'err_openingLocked' } : {};
}
