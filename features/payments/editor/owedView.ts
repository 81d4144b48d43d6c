import type { FirmRecord } from '@/data/company/firmRepository';
import type { PaymentKind } from '@/data/payments/payment';
import { larger } from '@/domain/money/larger';
import type { PartyAccount, Standing } from '@/domain/payments/partyAccount';
import { amountIfAny, amountView } from '../../shared/values/amounts';

/**
 * What the party owes the shop, or the shop owes the party: the total and its parts, which are bills, older debt and
 * credit. Null if all parts are 0.
 */
export function owedView({ owedMinor, billsMinor, olderMinor, creditMinor }: Standing) {
  const parts = { bills: amountIfAny(billsMinor), older: amountIfAny(olderMinor), credit: amountIfAny(creditMinor) };
  if (!parts.bills && !parts.older && !parts.credit) return null;
  return { total: amountView(larger(owedMinor, 0n)), ...parts };
}

/** The part of a payment that exceeds the debt. Null if there is none, or if nothing is owed, e.g. for an advance. */
export const aboveOwed = ({ owedMinor }: Standing, paidMinor: bigint) =>
  owedMinor > 0n ? amountIfAny(paidMinor - owedMinor) : null;

/**
 * The open amount of the party's bills in each other firm. A payment settles only bills of its own firm, so the form
 * shows which other firms have open bills.
 */
export function billsElsewhere(
  { firms: open }: PartyAccount,
  kind: PaymentKind,
  firmId: string,
  firms: readonly Pick<FirmRecord, 'id' | 'name'>[],
) {
  return open.flatMap((firm) => {
    const name = firms.find(({ id }) => id === firm.firmId)?.name;
    const amount = amountIfAny(firm[kind].billsMinor);
    return name && amount && firm.firmId !== firmId ? [{ id: firm.firmId, name, amount }] : [];
  });
}

/** Whether the party has open bills, returns or advances in a firm other than `firmId`. */
export const isOpenElsewhere = ({ firms }: PartyAccount, firmId: string | undefined): boolean =>
  firms.some(
    (firm) =>
      firm.firmId !== firmId && [firm.in, firm.out].some((side) => Object.values(side).some((open) => open > 0n)),
  );
