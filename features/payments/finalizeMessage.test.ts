import { expect, test } from 'vitest';
import { FinalizeException } from '@/data/finalizer/failures';
import { finalizeMessage } from './finalizeMessage';

test('refused payments have a message of their own; other errors are left to the screen', () => {
  const refused = (['over_allocated', 'link_bill_not_credit_sale', 'discount_negative', 'no_lines'] as const).map(
    (code) => finalizeMessage(new FinalizeException(code)),
  );
  expect(refused).toEqual(['pay_err_overAllocated', 'pay_err_billNotOpen', 'err_numberInvalid', null]);
  expect(finalizeMessage(new Error('over_allocated'))).toBe(null);
});
