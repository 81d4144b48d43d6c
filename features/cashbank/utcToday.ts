import { nowIso } from '@/data/store/nowIso';

/** The day from which a new bank account or ledger counts its opening balance. */
export const utcToday = (): string => nowIso().slice(0, 10);
