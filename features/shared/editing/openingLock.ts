import { useCan } from '@/core/company/permissions';
import type { PlainMessageId } from '@/core/messages/useT';
import { Perm } from '@/domain/company/permissions';
import { useSaleSettings } from '../documents/saleSettings';
import { changedOpening } from './changedOpening';

interface DatedOpening {
  readonly amountMinor: bigint | number;
  readonly asOf: string;
}

/** The day before which this user may change no opening balance and no count of stock; "" for whoever closes the books. */
export function useOpeningLock(): string {
  const mayReopen = useCan(Perm.periodsLock);
  const { lockBefore } = useSaleSettings();
  return mayReopen ? '' : lockBefore;
}

/** What to say of a changed opening balance that lies before that day, or did. */
export function openingLocked<Opening extends DatedOpening>(
  filled: Opening,
  typed: Opening,
  lockBefore: string,
): { readonly openingAmount?: PlainMessageId } {
  if (changedOpening(filled, typed) === null) return {};
  const closed = [filled, typed].some(({ amountMinor, asOf }) => Number(amountMinor) !== 0 && asOf < lockBefore);
  return closed ? { openingAmount: 'err_openingLocked' } : {};
}
