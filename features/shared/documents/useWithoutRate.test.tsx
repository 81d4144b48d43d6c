import { waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { addRow, register, shop } from '@/data/testing/company';
import { openDocumentsShop } from '../../documents/testing';
import { useWithoutRate } from './useWithoutRate';

const charges = JSON.stringify([
  { name: 'Packing', on: true, rate: null },
  { name: 'Freight', on: true, rate: '18' },
  { name: 'Loading', on: false, rate: null },
]);

async function openShop(chargesOn: boolean) {
  const books = await openDocumentsShop({
    settings: { 'sale.additional_charges': chargesOn, 'sale.charges': charges },
  });
  const { db } = books;
  await addRow(db, 'tax_groups', { id: 'exempt', name: 'Exempt', exempt: 1 });
  const item = { kind: 'goods', unit_id: 'pcs', is_active: 1, gst_rate: '0' };
  await addRow(db, 'items', { ...item, id: 'rice', name: 'Rice' });
  await addRow(db, 'items', { ...item, id: 'bread', name: 'bread', gst_rate: null });
  await addRow(db, 'items', { ...item, id: 'milk', name: 'Milk', tax_group_id: 'exempt' });
  await addRow(db, 'items', { ...item, id: 'cake', name: 'Cake', is_active: 0 });
  return books;
}

test('items and charges without a GST rate are listed, unless they are exempt or switched off', async () => {
  const all = (await openShop(true)).use(() => useWithoutRate());
  await waitFor(() => expect(all.current).toEqual(['bread', 'Rice', 'Packing']));
  const items = (await openShop(false)).use(() => useWithoutRate());
  await waitFor(() => expect(items.current).toEqual(['bread', 'Rice']));
});

test('items without a GST rate are listed if the business charges GST or is about to, but not under the composition scheme', async () => {
  const books = await openShop(false);
  await register(books.db, 'unregistered');
  const counts = books.use(() => [useWithoutRate().length, useWithoutRate(true).length]);
  await waitFor(() => expect(counts.current).toEqual([0, 2]));
  await register(books.db, 'composition', shop.otherFirmId);
  await waitFor(() => expect(counts.current).toEqual([0, 0]));
});
