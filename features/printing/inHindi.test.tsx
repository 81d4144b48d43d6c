import { renderHook, waitFor } from '@testing-library/react';
import type { ReactNode } from 'react';
import { expect, test } from 'vitest';
import { createFormatter } from '@/core/messages/formatter';
import { messages } from '@/core/messages/messages';
import { FormatterContext } from '@/core/messages/useT';
import { line, paymentInput } from '@/data/testing/books';
import { shop } from '@/data/testing/company';
import { DocType } from '@/domain/documents/documentTypes';
import { htmlThemes } from '@/printing/model/pageOptions';
import { receiptThemes } from '@/printing/model/receiptOptions';
import { readText } from '@/printing/testing';
import { useSamplePrintModel } from './model/sampleBill';
import { openPrintShop, twoSoaps } from './testing';

const switches = [
  ...'batch serial expiry_date mfg_date size model_no mrp'.split(' ').map((name) => `item_fields.${name}`),
  ...'party_balance payment_mode total_qty'.split(' ').flatMap((name) => [`print.${name}`, `thermal.${name}`]),
  ...['print.acknowledgement', 'print.received_by', 'print.delivered_by', 'tax.reverse_charge'],
];

/** Terms that stay in English letters on a Hindi bill, and texts from the test data. */
const latin =
  /GSTIN|HSN|SAC|[A-Z]*GST|UPI|IFSC|MRP|PCS|Rs|INV|Tamil Nadu|Maharashtra|A & B Stores|Asha|Mills|Soap|Rent|Current account|AAAAA\w+|ABCDE\w+|SN1|B7|M1|XL/g;

test('in Hindi every page is Hindi throughout, and a receipt of plain text English throughout', async () => {
  const { bill, preview, data, ...scope } = await openPrintShop({
    settings: { ...Object.fromEntries(switches.map((key) => [key, true])), 'thermal.printing_type': 'local_language' },
  });
  const formatter = createFormatter('hi', messages.hi);
  const wrapper = ({ children }: { children?: ReactNode }) =>
    scope.wrapper({ children: <FormatterContext value={formatter}>{children}</FormatterContext> });
  const english: Record<string, string> = {};
  const read = (name: string, html = '') => {
    const words = readText(html)
      .replace(latin, '')
      .match(/[A-Za-z]{2,}/g);
    if (words || !html) english[name] = `${words}`;
  };

  const batch = { batchNo: 'B7', expDate: '2027-11-30', mfgDate: '2026-01-31', mrp: '95', size: 'XL', modelNo: 'M1' };
  const lines = [twoSoaps, line('syrup', '1', { batch }), line('phone', '1', { serialNos: ['SN1'] })];
  for (const docType of Object.values(DocType)) {
    const id = await bill(docType, docType === 'expense' ? {} : { lines });
    const { printable, settings, receiptPreview } = (await preview(id, 'invoice', { wrapper })).current;
    for (const theme of htmlThemes) read(`${docType} ${theme}`, printable?.page(theme));
    for (const theme of receiptThemes) {
      const roll = printable?.rollPage({ ...settings.receipt, theme }, { paper: 'mm80', textSize: 'medium' });
      read(`${docType} ${theme}`, roll);
    }
    expect(receiptPreview, docType).toMatch(/^[ -~\n]+$/);
  }
  for (const [kind, partyId] of [
    ['in', shop.customer],
    ['out', shop.supplier],
  ] as const) {
    const { paymentId } = await data.finalizer.finalizePayment(paymentInput(100_000n, { kind, partyId }));
    const { html, thermalHtml, receiptPreview } = (await preview(paymentId, 'payment', { wrapper })).current;
    read(`payment ${kind}`, html ?? '');
    read(`payment ${kind} receipt`, thermalHtml ?? '');
    expect(receiptPreview, kind).toMatch(/^[ -~\n]+$/);
  }
  expect(english).toEqual({});

  const { result: sample } = renderHook(useSamplePrintModel, { wrapper });
  await waitFor(() => expect(sample.current.isLoading).toBe(false));
  expect(readText(sample.current.html)).toContain('रकम शब्दों में: पाँच हज़ार');
  expect(sample.current.receipt.header.join()).toContain('Phone');
});
