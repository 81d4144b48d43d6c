import { waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { line } from '@/data/testing/books';
import { shop } from '@/data/testing/company';
import { openCounter } from './testing';

test.each([
  ['sale', 'credit_note', shop.otherCustomer],
  ['purchase', 'debit_note', shop.trader],
] as const)('the form of a partly returned %s offers only changes that can be saved', async (billed, note, other) => {
  const counter = await openCounter();
  await counter.book('bill', billed, { lines: [line('plain', '10'), line('oil', '1')] });
  const editor = await counter.open({ id: 'bill' });
  expect(editor.now()).toMatchObject({
    partyLocked: false,
    firm: { locked: false },
    agreed: { lines: [], why: null },
    priceMode: { stays: false },
  });

  await editor.work(() => counter.book('note', note, { refInvoiceId: 'bill', lines: [line('plain', '4')] }));
  const [soap, oil] = editor.now().state.lines.map(({ key }) => key);
  await waitFor(() =>
    expect(editor.now()).toMatchObject({
      partyLockReason: 'ret_err_returnedParty',
      firm: { locked: true },
      agreed: { lines: [soap], why: 'ret_err_termsStay' },
      priceMode: { stays: true },
    }),
  );
  await editor.pickParty(other);
  expect(await editor.work((e) => e.setFirm(shop.otherFirmId))).toMatchObject({ ok: false });
  expect(editor.now().isDirty).toBe(false);

  await editor.patch(0, { qty: '3' });
  expect(await editor.save()).toMatchObject({ ok: false, message: 'ret_err_billedBelow' });
  expect(editor.now().lineError(`${soap}`, 'qty')).toBe('ret_err_billedBelow');
  await editor.patch(0, { qty: '4' });
  await editor.work((e) => e.dispatch({ type: 'setLine', key: `${oil}`, patch: { unitPrice: '300' } }));
  expect(await editor.save()).toMatchObject({ ok: true });
  // The save has given the lines new ids, but the form still knows which of them were returned.
  expect(editor.now().agreed.lines).toEqual([soap]);
});
