/*
 * Checks what happens when a record changes in the store while its editor is open with unsaved
 * text. Each case makes a record with the id `it`, opens its editor, types into the description,
 * and then amends the same record directly through the finalizer, in place of another device. The
 * save must then open a dialog that shows the stored version on request, and lets the user keep
 * the typed text or drop it.
 */
import { act, fireEvent, render, screen, waitFor, within } from '@testing-library/react';
import type { ReactElement } from 'react';
import { expect, test } from 'vitest';
import { depositInput, documentInput, line, paymentInput } from '@/data/testing/books';
import { openCounter } from '@/features/documents/editor/testing';
import { useLocalSearchParams } from '@/ui/testing/router';
import { TransferSheet } from '../../cashbank/transfers/TransferSheet';
import { DocViewRoute } from '../../documents/routes/DocViewRoute';
import { PaymentViewRoute } from '../../payments/paymentRoutes';

/**
 * Waits for the button, then clicks the last match in document order, so that a dialog's button
 * wins over one of the same name before it.
 */
const press = async (name: string) =>
  fireEvent.click((await screen.findAllByRole('button', { name })).at(-1) as HTMLElement);
/**
 * Amounts count in hundredths: this transfer starts at 200.00, and its amendment to `30_000n`
 * appears as 300.00.
 */
const deposit = depositInput(20_000n);

type Books = Awaited<ReturnType<typeof openCounter>>['data']['finalizer'];

interface Case {
  readonly editor: ReactElement;
  /** The button that opens the field for notes, if it is hidden at first. */
  readonly more?: string;
  readonly save: string;
  readonly make: (books: Books) => Promise<unknown>;
  readonly edit: (books: Books) => Promise<unknown>;
  /** Text that shows only in the version that the other device stored. */
  readonly stored: string;
}

const cases: Record<string, Case> = {
  'a bill': {
    editor: <DocViewRoute docType="sale" />,
    more: 'More fields',
    save: 'Save',
    make: (books) => books.finalizeNew(documentInput('sale'), { id: 'it' }),
    edit: (books) => books.amendInvoice('it', documentInput('sale', { lines: [line('plain', '5')] })),
    stored: '590.00',
  },
  'a payment': {
    editor: <PaymentViewRoute />,
    save: 'Save',
    make: (books) => books.finalizePayment(paymentInput(20_000n), { id: 'it' }),
    edit: (books) => books.amendPayment('it', paymentInput(30_000n)),
    stored: '300.00',
  },
  'a transfer': {
    editor: <TransferSheet target={{ kind: 'cash_to_bank', id: 'it' }} onClose={() => {}} />,
    save: 'Update',
    make: (books) => books.saveTransfer(deposit, { id: 'it' }),
    edit: (books) => books.amendTransfer('it', { ...deposit, amountMinor: 30_000n }),
    stored: '300.00',
  },
};

test.each(Object.entries(cases))(
  'saving %s that another device has changed shows the latest version, and the user can go on',
  async (_, one) => {
    const { data, wrapper } = await openCounter();
    await one.make(data.finalizer);
    useLocalSearchParams.mockReturnValue({ id: 'it', edit: '1' });
    render(one.editor, { wrapper });
    if (one.more) await press(one.more);
    const note = await screen.findByRole('textbox', { name: 'Description' });
    fireEvent.change(note, { target: { value: 'typed' } });
    // Has to come after the typing, so that the editor already holds the older version when the
    // stored one moves on.
    await act(() => one.edit(data.finalizer));

    await press(one.save);
    const sheet = within(await screen.findByRole('dialog', { name: 'Your changes were not saved' }));
    // The newer amount must be absent at first, or finding it after the next press would prove
    // nothing.
    expect(sheet.queryByText(new RegExp(one.stored))).toBeNull();
    await press('See the latest details');
    await waitFor(() => expect(sheet.getAllByText(new RegExp(one.stored)).length).toBeGreaterThan(0));
    await press('Keep editing');
    expect(screen.getByDisplayValue('typed')).toBeTruthy();

    // Keeping the text does not settle the conflict, so the same save must bring the dialog back.
    await press(one.save);
    await press('Start again');
    await waitFor(() => expect(screen.queryByDisplayValue('typed')).toBeNull());
    expect(screen.queryByText('Your changes were not saved')).toBeNull();
  },
);
