// Types of stored records that the screens of this area use directly.
export type { LoyaltyHistoryRow } from '@/data/parties/loyaltyQueries';
export type { PartyGroup } from '@/data/parties/partyGroups';
export type { PartyListRow } from '@/data/parties/partyList';
export type { PartyDuplicate } from '@/data/parties/partyRepository';
export type { PartyTxnRow } from '@/data/parties/partyTransactions';
