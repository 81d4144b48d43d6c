import { nowIso } from '@/data/store/nowIso';

/** The default date for the opening balance of a bank account or ledger. */
export const utcToday = (): string => nowIso().slice(0, 10);
