import type { Unit } from '@/data/items/masterRepository';
import type { FieldErrors } from '../../shared/editing/useForm';

export interface UnitDraft {
  readonly code: string;
  readonly name: string;
  /** Decimal places of a quantity in this unit. */
  readonly decimals: number;
}

export const unitDecimalOptions: readonly number[] = [0, 1, 2, 3, 4];

/** Receipts can print a unit's code in the narrow column of quantities, so the code must be short. */
export const UNIT_CODE_MAX = 10;

export const unitCodeOf = (typed: string): string => typed.trim().toUpperCase();

function codeError(code: string, all: readonly Unit[], id?: string) {
  if (!/^[A-Z0-9]+$/.test(code) || code.length > UNIT_CODE_MAX) return 'items_unitCodeInvalid';
  return all.some((other) => other.id !== id && unitCodeOf(other.code) === code) ? 'items_unitCodeTaken' : null;
}

/** The errors of a unit's form, empty if it is valid. `id` is the edited unit, absent for a new one. */
export function validateUnit(draft: UnitDraft, all: readonly Unit[], id?: string): FieldErrors<UnitDraft> {
  const code = codeError(unitCodeOf(draft.code), all, id);
  return {
    ...(code && { code }),
    ...(draft.name.trim() === '' && { name: 'items_nameRequired' }),
    ...(!unitDecimalOptions.includes(draft.decimals) && { decimals: 'err_numberInvalid' }),
  };
}
