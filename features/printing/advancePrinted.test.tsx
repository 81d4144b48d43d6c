import { waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { paymentInput } from '@/data/testing/books';
import { shop } from '@/data/testing/company';
import { openCounter } from '../documents/editor/testing';
import { openPrintShop } from './testing';

test('once an advance and the rest are paid, neither the invoice nor the receipt asks for money', async () => {
  const print = await openPrintShop();
  const counter = await openCounter({ device: { db: print.data.db, deviceId: print.data.deviceId } });
  await counter.data.finalizer.finalizePayment(paymentInput(5_000n));
  const editor = await counter.open();
  await editor.pickParty(shop.customer);
  await editor.add(shop.soap, { qty: '2', unitPrice: '100' });
  await waitFor(() => expect(editor.now().advance).not.toBeNull());
  await editor.work((e) => e.received.receiveAll());
  const saved = await editor.save();
  const { html, receiptPreview } = (await print.preview(saved.ok ? saved.id : '')).current;
  for (const paper of [html, receiptPreview]) expect(paper).not.toMatch(/Scan to pay|Balance to be paid/);
});
