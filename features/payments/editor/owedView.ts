import type { FirmRecord } from '@/data/company/firmRepository';
import type { PaymentKind } from '@/data/payments/payment';
import { larger } from '@/domain/money/larger';
import type { PartyAccount, Standing } from '@/domain/payments/partyAccount';
import { amountIfAny, amountView } from '../../shared/values/amounts';

/** What a party is asked for, and what that is made of; null while nothing is open with it. */
export function owedView({ owedMinor, billsMinor, olderMinor, creditMinor }: Standing) {
  const parts = { bills: amountIfAny(billsMinor), older: amountIfAny(olderMinor), credit: amountIfAny(creditMinor) };
  if (!parts.bills && !parts.older && !parts.credit) return null;
  return { total: amountView(larger(owedMinor, 0n)), ...parts };
}

/** How much more is paid than is owed; null where nothing is, as an advance is meant then. */
export const aboveOwed = ({ owedMinor }: Standing, paidMinor: bigint) =>
  owedMinor > 0n ? amountIfAny(paidMinor - owedMinor) : null;

/** A payment settles bills of its own firm only: whoever looks for the others is told where they are. */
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
