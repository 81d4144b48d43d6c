import { DocTypeSets, moneyWay } from '../documents/docTypeSets';
import { larger } from '../money/larger';
import { smaller } from '../money/smaller';

/**
 * The two sides of the trade with a party. "in" is the sales side, where the party owes money to the shop. "out" is the
 * purchase side, where the shop owes it to the party.
 */
export type Way = 'in' | 'out';

const otherWay = { in: 'out', out: 'in' } as const;

/** Open amounts on one side of the trade with a party, in paise. None is below 0. */
export interface OpenSide {
  /** Open amount of sales. On the purchase side: of purchases and expenses. */
  readonly billsMinor: bigint;
  /** Open amount of returns, from a customer or to a supplier. */
  readonly returnsMinor: bigint;
  /** Unused part of payments: received from the customer, or paid to the supplier. */
  readonly moneyMinor: bigint;
}

/** The open amounts between one firm of the company and the party. */
export interface FirmAccount {
  readonly firmId: string;
  readonly in: OpenSide;
  readonly out: OpenSide;
}

type Place = readonly [way: Way, column: keyof OpenSide];

function placeOf(docType: string): Place {
  const way = moneyWay(docType);
  // Returns belong to the side of the bills that they can settle. A customer's return is on the sales side, although
  // its refund is money that goes out.
  return DocTypeSets.payable.has(docType) ? [way, 'billsMinor'] : [otherWay[way], 'returnsMinor'];
}

/**
 * Where an open amount is counted: the side of the trade, and the member of `OpenSide`. The keys are the document
 * types, and the payment kinds "in" and "out" for the unused part of a payment.
 */
export const accountPlaces: ReadonlyMap<string, Place> = new Map<string, Place>([
  ...Array.from(DocTypeSets.owing, (docType): [string, Place] => [docType, placeOf(docType)]),
  ['in', ['in', 'moneyMinor']],
  ['out', ['out', 'moneyMinor']],
]);

/**
 * Converts an open amount to a change of the debt on one side of the trade. Above 0 if it raises the debt, like a bill
 * on this side. Below 0 if it lowers the debt, like a return.
 */
export function owedAt([way, column]: Place, openMinor: bigint, side: Way): bigint {
  return (way === side) === (column === 'billsMinor') ? openMinor : -openMinor;
}

/**
 * All open amounts between the company and a party. The forms for bills and payments compute from them what is owed and
 * which credit can be used.
 */
export interface PartyAccount {
  /** The party's balance in the ledger. Above 0 if the party owes. */
  readonly balanceMinor: bigint;
  readonly firms: readonly FirmAccount[];
}

/**
 * The balance between the party and the shop, as seen from one side of the trade. On the sales side ("in"), it is what
 * the party owes the shop. On the purchase side ("out"), it is what the shop owes the party. `owedMinor` is always
 * `billsMinor` plus `olderMinor` less `creditMinor`.
 */
export interface Standing {
  /** Below 0 if the debt is the other way round, e.g. on the sales side if the shop owes the party. */
  readonly owedMinor: bigint;
  readonly billsMinor: bigint;
  /** Debt that belongs to no open bill, e.g. an opening balance. */
  readonly olderMinor: bigint;
  /**
   * Credit that can still settle bills. It is 0 while `olderMinor` is above 0, since credit reduces that debt first.
   */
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

/**
 * The part of the party's balance that comes from no document or payment: usually the opening balance. Above 0 if it is
 * a debt on the side `way`.
 */
function unrecorded(account: PartyAccount, way: Way): bigint {
  const net = (side: OpenSide) => side.billsMinor - credits(side);
  const recorded = account.firms.reduce((sum, firm) => sum + net(firm[way]) - net(firm[otherWay[way]]), 0n);
  return standingOf(account, way).owedMinor - recorded;
}

/**
 * Whether the debt without a bill is only an opening balance, and not, for example, money that was paid to a customer.
 */
export const owesOldBalance = (account: PartyAccount, way: Way): boolean =>
  unrecorded(account, way) >= standingOf(account, way).olderMinor;

/**
 * How much of a new bill can be set off automatically: the party's credit without its unused payments. Returns that
 * were already refunded do not count.
 */
export function offsetMinor(account: PartyAccount, way: Way): bigint {
  const money = account.firms.reduce((sum, firm) => sum + firm[way].moneyMinor, 0n);
  return larger(standingOf(account, way).creditMinor - money, 0n);
}

/**
 * If `way` is "in", returns what the firm owes the party, as if the party had paid all sales and its opening balance.
 * If `way` is "out", returns what the party owes the firm, as if the firm had paid all purchases, expenses and its
 * opening balance.
 * A payment that refunds a return lowers the result. It is not linked to the return, so it counts as an unused payment
 * in the other direction.
 */
function keptMinor(account: PartyAccount, way: Way, firm: FirmAccount): bigint {
  const other = firm[otherWay[way]];
  return credits(firm[way]) + other.billsMinor + larger(-unrecorded(account, way), 0n) - credits(other);
}

/** How much of a firm's unused payments and open returns was not paid back. */
export function unrefundedMinor(account: PartyAccount, way: Way, firmId: string): bigint {
  const firm = account.firms.find((one) => one.firmId === firmId);
  return firm ? larger(smaller(credits(firm[way]), keptMinor(account, way, firm)), 0n) : 0n;
}

/** How much of a firm's unused payments and open returns can settle a bill. */
export const usableMinor = (account: PartyAccount, way: Way, firmId: string): bigint =>
  smaller(unrefundedMinor(account, way, firmId), standingOf(account, way).creditMinor);

/**
 * The part of the party's credit that a new bill can use as an advance. Leaves out credit that older open bills need,
 * and `setOffMinor`, which is already set off against the new bill.
 */
export function spareMinor(account: PartyAccount, way: Way, firmId: string, setOffMinor: bigint): bigint {
  const { owedMinor, billsMinor } = standingOf(account, way);
  const heldMinor = account.firms.reduce((all, firm) => all + credits(firm[way]), 0n);
  const availableMinor = smaller(-owedMinor, heldMinor - billsMinor) - setOffMinor;
  return larger(smaller(usableMinor(account, way, firmId), availableMinor), 0n);
}

/** How much of a firm's open returns was already refunded. No bill can be set off against this part. */
export function refundedMinor(account: PartyAccount, way: Way, firmId: string): bigint {
  const firm = account.firms.find((one) => one.firmId === firmId);
  if (!firm) return 0n;
  const { returnsMinor } = firm[way];
  return smaller(returnsMinor, larger(returnsMinor - keptMinor(account, way, firm), 0n));
}

/**
 * The part of a payment's discount that the return of a bill does not pay back, since nobody paid it. `openReturnsMinor`
 * is what the bill's other returns have not paid back: they have left out that much of the discount already. Payments
 * that refund returns are not linked to them, so they count first for the party's returns of other bills.
 */
export function discountLeftMinor(
  account: PartyAccount,
  way: Way,
  firmId: string,
  { onBillMinor, openReturnsMinor }: { readonly onBillMinor: bigint; readonly openReturnsMinor: bigint },
): bigint {
  const allReturnsMinor = account.firms.find((one) => one.firmId === firmId)?.[way].returnsMinor ?? 0n;
  const otherReturnsMinor = larger(allReturnsMinor - openReturnsMinor, 0n);
  const refundedHere = larger(refundedMinor(account, way, firmId) - otherReturnsMinor, 0n);
  return larger(onBillMinor - larger(openReturnsMinor - refundedHere, 0n), 0n);
}
