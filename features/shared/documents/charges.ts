import type { PlainMessageId } from '@/core/messages/useT';
import { letterCount } from '@/domain/shared/fieldProblem';
import { readStoredList, storedName } from './storedList';

/** An additional charge on a bill, such as freight. */
export interface AdditionalCharge {
  readonly name: string;
  readonly on: boolean;
  /** The SAC code for GST: digits, or empty. */
  readonly sac: string;
  /** GST in percent. */
  readonly rate: string | null;
}

export const CHARGE_NAME_MAX = 30;

export function parseCharges(stored: unknown): AdditionalCharge[] {
  return readStoredList(stored, (entry) => {
    const { on, sac, rate } = entry;
    return {
      name: Array.from(storedName(entry)).slice(0, CHARGE_NAME_MAX).join(''),
      on: on !== false,
      sac: typeof sac === 'string' ? sac.replace(/\D/g, '').slice(0, 8) : '',
      rate: typeof rate === 'string' && /^\d{1,2}(\.\d{1,2})?$/.test(rate) ? rate : null,
    };
  });
}

/** Why a charge can't be saved at this position of the list. Null if it can. `position` is null for a new charge. */
export function validateCharge(
  charge: Pick<AdditionalCharge, 'name' | 'sac'>,
  list: readonly Pick<AdditionalCharge, 'name'>[],
  position: number | null,
): PlainMessageId | null {
  const name = charge.name.trim();
  if (!name) return 'charges_err_name';
  if (letterCount(name) > CHARGE_NAME_MAX) return 'charges_err_nameLong';
  if (!/^(\d{4,8})?$/.test(charge.sac.trim())) return 'charges_err_sac';
  const isTaken = list.some((other, at) => at !== position && other.name.toLowerCase() === name.toLowerCase());
  return isTaken ? 'charges_err_nameTaken' : null;
}
