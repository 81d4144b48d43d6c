import { nowIso } from '@/data/store/nowIso';

/** The default date of the opening balance in a new bank account or ledger. */
export const utcToday = (): string => nowIso().slice(0, 10);
