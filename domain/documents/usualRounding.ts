import type { RoundOffMode } from '../money/roundOff';
import { DocType, DocTypeSpecs } from './documentTypes';

export interface UsualRounding {
  /** Whether the total of a new document is rounded. */
  readonly on: boolean;
  readonly mode: RoundOffMode;
  /** The multiple of a rupee that totals are rounded to. */
  readonly to: string;
}

/**
 * How a new document is rounded, given the company's rule for its own bills. That rule does not apply to what others
 * bill: a purchase is rounded to the nearest rupee, as suppliers do, and an expense is not rounded at all. Otherwise an
 * electricity bill of ₹141.60 would be entered as ₹150.
 */
export function usualRounding(docType: string, own: UsualRounding): UsualRounding {
  if (DocTypeSpecs.find(docType)?.side !== 'purchases') return own;
  return { on: own.on && docType !== DocType.expense, mode: 'nearest', to: '1' };
}
