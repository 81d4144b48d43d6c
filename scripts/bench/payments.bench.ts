import type { OpenBillRow } from '@/data/payments/allocations';
import { summarizePayment } from '@/features/payments/editor/paymentAmounts';
import { paymentChanged } from '@/features/payments/editor/paymentSession';
import { blankPayment } from '@/features/payments/editor/paymentState';
import { reducePayment } from '@/features/payments/editor/reducePayment';
import { validatePayment } from '@/features/payments/editor/validatePayment';
import { addDays } from '@/features/shared/lists/periods';
import { measure } from './measure';

const baseline = blankPayment({ branchId: 'main', firmId: 'firm', partyId: 'asha', today: '2025-12-26' });

/** All that the editor works out between a key and the drawing, for an amount that reaches nearly every bill. */
function keyPressAmong(count: number) {
  const bills = Array.from(
    { length: count },
    (_, n): OpenBillRow => ({
      invoiceId: `bill-${n}`,
      docType: 'sale',
      number: `B-${n}`,
      docDate: addDays('2023-04-01', Math.floor(n / 3)),
      dueDate: null,
      grandTotalMinor: 11800n,
      openMinor: 11800n,
      linkedHereMinor: 0n,
    }),
  );
  return () => {
    const state = reducePayment(baseline, { type: 'setAmount', value: `${count * 117}`, bills });
    return [summarizePayment(state, bills), validatePayment(state, bills), paymentChanged({ state, baseline })];
  };
}

// It may take 15 times its floor.
await measure('a key in a payment with 1,000 open bills, beside 100', keyPressAmong(1000), keyPressAmong(100), {
  runs: 101,
  warmUp: 20,
});
