import { DocTypeSets, moneyWay } from '../documents/docTypeSets';
import { larger } from '../money/larger';
import { smaller } from '../money/smaller';

/** Who owes: "in" is asked by who takes the party's money, "out" by who pays it. */
export type Way = 'in' | 'out';

const otherWay = { in: 'out', out: 'in' } as const;

/** What is open on one side of the trade with a party. All amounts are in paise, and none is below 0. */
export interface OpenSide {
  /** On sales; on the other side on purchases and expenses. */
  readonly billsMinor: bigint;
  /** For goods that came back from the customer, or went back to the supplier. */
  readonly returnsMinor: bigint;
  /** What was received, or paid, and is on no bill yet. */
  readonly moneyMinor: bigint;
}

/** "in" is what the party buys here and pays for, "out" what it sells to the shop. */
export interface FirmAccount {
  readonly firmId: string;
  readonly in: OpenSide;
  readonly out: OpenSide;
}

type Place = readonly [way: Way, column: keyof OpenSide];

function placeOf(docType: string): Place {
  const way = moneyWay(docType);
  // The money of a customer's return goes out, but what it leaves open pays for what the customer buys.
  return DocTypeSets.payable.has(docType) ? [way, 'billsMinor'] : [otherWay[way], 'returnsMinor'];
}

/** Where what is open on a document stands, by its type, and what is unused of a payment, by its kind. */
export const accountPlaces: ReadonlyMap<string, Place> = new Map<string, Place>([
  ...Array.from(DocTypeSets.owing, (docType): [string, Place] => [docType, placeOf(docType)]),
  ['in', ['in', 'moneyMinor']],
  ['out', ['out', 'moneyMinor']],
]);

/** What is open there as the given side sees it: above 0 it is owed, below 0 it is credit. */
export function owedAt([way, column]: Place, openMinor: bigint, asked: Way): bigint {
  return (way === asked) === (column === 'billsMinor') ? openMinor : -openMinor;
}

/** All that stands between the shop and a party: whoever says who owes what reads it. */
export interface PartyAccount {
  /** As the ledger has it: above 0 the party owes. */
  readonly balanceMinor: bigint;
  readonly firms: readonly FirmAccount[];
}

/** A party seen by who takes its money ("in") or pays it ("out"). It owes what the bills say, with `older`, less `credit`. */
export interface Standing {
  /** Below 0 when it is the other side that owes. */
  readonly owedMinor: bigint;
  readonly billsMinor: bigint;
  /** Owed on no bill: from before the app, or because money was given back that had settled something. */
  readonly olderMinor: bigint;
  /** What the bills can still be paid with. Never above 0 together with `older`: the one eats the other. */
  readonly creditMinor: bigint;
}

const credits = ({ returnsMinor, moneyMinor }: OpenSide): bigint => returnsMinor + moneyMinor;

export function standingOf({ balanceMinor, firms }: PartyAccount, way: Way): Standing {
  const owedMinor = way === 'in' ? balanceMinor : -balanceMinor;
  const billsMinor = firms.reduce((sum, firm) => sum + firm[way].billsMinor, 0n);
  return {
    owedMinor,
    billsMinor,
    olderMinor: larger(owedMinor - billsMinor, 0n),
    creditMinor: larger(billsMinor - owedMinor, 0n),
  };
}

/** What of the party's balance is on no record: its opening balance, as a rule. Above 0 it is owed this way. */
function unrecorded(account: PartyAccount, way: Way): bigint {
  const net = (side: OpenSide) => side.billsMinor - credits(side);
  const recorded = account.firms.reduce((sum, firm) => sum + net(firm[way]) - net(firm[otherWay[way]]), 0n);
  return standingOf(account, way).owedMinor - recorded;
}

/** Whether what is owed on no bill is all from before the app, and not the other side's own money or goods. */
export const owesOldBalance = (account: PartyAccount, way: Way): boolean =>
  unrecorded(account, way) >= standingOf(account, way).olderMinor;

/** How much of a party's open documents may settle a new bill by themselves: what came back may have been refunded since. */
export function offsetMinor(account: PartyAccount, way: Way): bigint {
  const money = account.firms.reduce((sum, firm) => sum + firm[way].moneyMinor, 0n);
  return larger(standingOf(account, way).creditMinor - money, 0n);
}

/**
 * What a firm still owes a party. Money that was given back is gone, though nothing ties the two payments: it has paid what the
 * firm owed the party otherwise, and then used up what the party had in credit.
 */
function keptMinor(account: PartyAccount, way: Way, firm: FirmAccount): bigint {
  const other = firm[otherWay[way]];
  return credits(firm[way]) + other.billsMinor + larger(-unrecorded(account, way), 0n) - credits(other);
}

/** What of a firm's unused money and returned goods can settle a bill. */
export function usableMinor(account: PartyAccount, way: Way, firmId: string): bigint {
  const firm = account.firms.find((one) => one.firmId === firmId);
  if (!firm) return 0n;
  const { creditMinor } = standingOf(account, way);
  return larger([credits(firm[way]), keptMinor(account, way, firm), creditMinor].reduce(smaller), 0n);
}

/**
 * What a new bill may count on: no more than the party has in credit once all that it owes is taken off, and what is set off
 * against the bill already. What is owed the other way is no advance, or the bill would take what an older one still needs.
 */
export function spareMinor(account: PartyAccount, way: Way, firmId: string, setOffMinor: bigint): bigint {
  const { owedMinor, billsMinor } = standingOf(account, way);
  const heldMinor = account.firms.reduce((all, firm) => all + credits(firm[way]), 0n);
  const leftMinor = smaller(-owedMinor, heldMinor - billsMinor) - setOffMinor;
  return larger(smaller(usableMinor(account, way, firmId), leftMinor), 0n);
}

/** What of a firm's open returns was refunded since, and so settles no bill, whoever ticks it. An old balance takes nothing away. */
export function refundedMinor(account: PartyAccount, way: Way, firmId: string): bigint {
  const firm = account.firms.find((one) => one.firmId === firmId);
  if (!firm) return 0n;
  const { returnsMinor } = firm[way];
  return smaller(returnsMinor, larger(returnsMinor - keptMinor(account, way, firm), 0n));
}
