import { wholeMinor } from '../money/wholeMinor';
import type { OpeningSide } from '../parties/partyValidation';
import { Accounts } from './accounts';
import { JournalLine } from './journalLine';
import { reversal } from './reversal';

/** Source types of the journal entries for opening balances. */
export const AccountOpeningSource = { opening: 'account_opening', reversal: 'account_opening_reversal' } as const;
export const PartyOpeningSource = { opening: 'party_opening', reversal: 'party_opening_reversal' } as const;

type OpeningErrorCode = 'opening_negative' | 'opening_side_invalid';

export class AccountOpeningError extends Error {
  override name = 'AccountOpeningError';
  readonly code: OpeningErrorCode;

  constructor(code: OpeningErrorCode) {
    super(code);
    this.code = code;
  }
}

export class PartyOpeningError extends Error {
  override name = 'PartyOpeningError';
  readonly code: OpeningErrorCode;

  constructor(code: OpeningErrorCode) {
    super(code);
    this.code = code;
  }
}

/** Debit or credit. */
export type AccountSide = 'dr' | 'cr';

export interface OpeningValue<Side> {
  readonly side: Side;
  /** Always above 0. */
  readonly amountMinor: bigint;
}

type Holder = { accountCode: string; partyId?: string };

/** Journal lines that post an amount from one account to the other. None for an amount of 0. */
function entry(debit: Holder, credit: Holder, amountMinor: bigint): JournalLine[] {
  if (amountMinor === 0n) return [];
  return [
    new JournalLine({ ...debit, debitMinor: amountMinor }),
    new JournalLine({ ...credit, creditMinor: amountMinor }),
  ];
}

const equity: Holder = { accountCode: Accounts.openingEquity };

function netByAccount(lines: readonly JournalLine[]): Map<string, bigint> {
  const nets = new Map<string, bigint>();
  for (const { accountCode, debitMinor, creditMinor } of lines) {
    nets.set(accountCode, (nets.get(accountCode) ?? 0n) + debitMinor - creditMinor);
  }
  return new Map([...nets].filter(([, net]) => net !== 0n));
}

/** Opening balance of a ledger or bank account: its balance when the company started to keep its books in this app. */
export const AccountOpening = {
  posting(accountCode: string, side: AccountSide, amountMinor: bigint | number): JournalLine[] {
    const amount = wholeMinor(amountMinor);
    if (amount === null) throw new AccountOpeningError('opening_negative');
    if (side === 'dr') return entry({ accountCode }, equity, amount);
    if (side === 'cr') return entry(equity, { accountCode }, amount);
    throw new AccountOpeningError('opening_side_invalid');
  },

  netByAccount,

  reversal(lines: readonly JournalLine[]): JournalLine[] {
    return reversal(lines, ({ accountCode }) => ({ accountCode }));
  },

  current(lines: readonly JournalLine[], accountCode: string): OpeningValue<AccountSide> | null {
    const net = netByAccount(lines).get(accountCode);
    if (!net) return null;
    return net > 0n ? { side: 'dr', amountMinor: net } : { side: 'cr', amountMinor: -net };
  },
} as const;

/**
 * Opening balance of a party: what it owed the company, or the company owed it, when the company started to use this
 * app.
 */
export const PartyOpening = {
  posting(partyId: string, side: OpeningSide, amountMinor: bigint | number): JournalLine[] {
    const amount = wholeMinor(amountMinor);
    if (amount === null) throw new PartyOpeningError('opening_negative');
    if (side === 'receivable') return entry({ accountCode: Accounts.ar, partyId }, equity, amount);
    if (side === 'payable') return entry(equity, { accountCode: Accounts.ap, partyId }, amount);
    throw new PartyOpeningError('opening_side_invalid');
  },

  netByAccount,

  reversal(lines: readonly JournalLine[]): JournalLine[] {
    return reversal(lines, ({ accountCode, partyId }) => ({ accountCode, partyId }));
  },

  current(lines: readonly JournalLine[]): OpeningValue<OpeningSide> | null {
    const nets = netByAccount(lines);
    const [receivable, payable] = [nets.get(Accounts.ar) ?? 0n, nets.get(Accounts.ap) ?? 0n];
    if (receivable > 0n) return { side: 'receivable', amountMinor: receivable };
    return payable < 0n ? { side: 'payable', amountMinor: -payable } : null;
  },
} as const;
