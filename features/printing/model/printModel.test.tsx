import { act, renderHook, waitFor } from '@testing-library/react';
import { describe, expect, test } from 'vitest';
import { documentInput, line, paymentInput } from '@/data/testing/books';
import { addRow, register, shop } from '@/data/testing/company';
import type { TaxComponentKind } from '@/domain/gst/gstTerms';
import { toDecimal } from '@/domain/money/decimal';
import { defaultReceiptOptions } from '@/printing/model/receiptOptions';
import { readRows, readText } from '@/printing/testing';
import { openPrintShop, twoSoaps } from '../testing';
import type { PrintActions } from '../usePrintActions';
import { printDate, printDecimal, printMinor } from './printFormats';
import { useSamplePrintModel } from './sampleBill';

/** Both page themes, the thermal receipt drawn as a page, and the plain text for a receipt printer. */
function papersOf({ printable, receiptPreview }: Pick<PrintActions, 'printable' | 'receiptPreview'>) {
  const roll = printable?.rollPage(defaultReceiptOptions, { paper: 'mm80', textSize: 'small' });
  return [printable?.page('modern') ?? '', printable?.page('gst') ?? '', roll ?? '', receiptPreview ?? ''] as const;
}

describe('a document', () => {
  test('a credit sale within the state', async () => {
    const { bill, preview } = await openPrintShop();
    const { html, model, fileName, ready } = (await preview(await bill())).current;
    expect(readRows(html ?? '', 'tax')[1]).toEqual(['3401', '200.00', '9%', '18.00', '9%', '18.00', '36.00']);
    expect(readRows(html ?? '', 'items')[1]).toEqual([
      '1',
      'Soap',
      '3401',
      '2',
      'PCS',
      '100.00',
      '',
      '36.00',
      '236.00',
    ]);
    expect(readText(html ?? '')).toContain(
      'Two Hundred Thirty Six Rupees Only Sub total ₹236.00 Total ₹236.00 Received ₹0.00 Balance ₹236.00 Bank details',
    );
    expect([model?.footer.upiPayload, model?.company.state, fileName, ready]).toEqual([
      'upi://pay?pa=x@y&pn=A%20%26%20B%20Stores&am=236.00&cu=INR&tn=INV%2F26-27%2F7',
      '33 — Tamil Nadu',
      'INV_26-27_7.pdf',
      true,
    ]);
  });

  test.each([
    ['sale', shop.farCustomer, '29ABCDE1234F1ZW'],
    ['purchase', shop.supplier, '27ABCDE1234F1Z0'],
  ] as const)('a %s keeps the GSTIN that it was made out with', async (docType, partyId, gstin) => {
    const { data, bill, preview } = await openPrintShop();
    const id = await bill(docType, { partyId });
    await data.db.execute("UPDATE parties SET gstin = '24ABCDE1234F1Z6'");
    expect((await preview(id)).current.model?.billTo?.gstin).toBe(gstin);
  });

  test.each([
    ['sale', '29 — Karnataka'],
    ['purchase', '33 — Tamil Nadu'],
    ['purchase_order', '33 — Tamil Nadu'],
    ['debit_note', '33 — Tamil Nadu'],
    ['expense', '33 — Tamil Nadu'],
  ] as const)('a %s with a party in Karnataka has %s as place of supply', async (docType, place) => {
    const { bill, preview } = await openPrintShop();
    const lines = [{ ...twoSoaps, taxCode: 'igst' as const }];
    const { model } = (await preview(await bill(docType, { placeOfSupply: '29', lines }))).current;
    expect([model?.doc.placeOfSupply, model?.totals.igst]).toEqual([place, '₹36.00']);
  });

  test('a taxed charge gets a tax row of its own, after the items with the same tax', async () => {
    const { bill, preview } = await openPrintShop();
    const lines = [
      line('plain', '1', { taxCode: 'gst', hsnSac: 'A' }),
      line('plain', '1', { taxCode: 'igst', hsnSac: 'B' }),
      line('plain', '1', {
        taxCode: 'gst',
        hsnSac: 'C',
        itemId: null,
        kind: 'charge',
        description: 'Freight',
        unitPrice: '50',
      }),
      // A charge without an HSN code gets the code of the bill's main item.
      line('plain', '1', { taxCode: 'igst', hsnSac: '', itemId: null, kind: 'charge', unitPrice: '10' }),
    ];
    const { html, model } = (await preview(await bill('sale', { lines }))).current;
    expect(readRows(html ?? '', 'tax').slice(1)).toEqual([
      ['A', '100.00', '', '', '9%', '9.00', '9%', '9.00', '18.00'],
      ['C', '50.00', '', '', '9%', '4.50', '9%', '4.50', '9.00'],
      ['B', '100.00', '18%', '18.00', '', '', '', '', '18.00'],
      ['A', '10.00', '18%', '1.80', '', '', '', '', '1.80'],
    ]);
    expect(model?.totals.charges?.slice(0, 1)).toEqual([{ label: 'Freight (incl. 18% GST)', value: '₹59.00' }]);
  });

  test('the taxes of a row add up to its total, and the items to the sub total, as they are printed', async () => {
    const { bill, preview } = await openPrintShop();
    const lines = [line('plain', '1', { taxCode: 'gst', hsnSac: 'A', unitPrice: '100.05' })];
    const { html, model } = (await preview(await bill('sale', { lines }))).current;
    expect(readRows(html ?? '', 'tax')[1]).toEqual(['A', '100.05', '9%', '9.00', '9%', '9.00', '18.00']);
    expect(readRows(html ?? '', 'items')[1]?.slice(-2)).toEqual(['18.00', '118.05']);
    expect(model?.totals.subtotal).toBe('₹118.05');
  });

  test('line amounts follow from the prices, and the totals from the line amounts', async () => {
    const { bill, preview } = await openPrintShop();
    const sold = { inclusive: true, taxCode: 'gst' } as const;
    const lines = [
      line('plain', '250', { ...sold, unitPrice: '0.985', unitCode: 'GMS' }),
      line('plain', '2', { ...sold, unitPrice: '10', unitCode: 'BOX' }),
      line('plain', '1', { ...sold, unitPrice: '10', unitCode: 'BOX' }),
    ];
    const [modern, boxed, ...receipts] = papersOf((await preview(await bill('sale', { lines }))).current);
    for (const html of [modern, boxed]) {
      const [head, ...rows] = readRows(html, 'items');
      expect(head).toContain('Price/unit (incl. tax)');
      expect(rows.map((cells) => cells.at(-1))).toEqual(['246.25', '20.00', '10.00', '₹276.25']);
      expect(rows[0]).toContain('0.985');
      expect(rows[3]).toContain('250 GMS, 3 BOX');
      expect(readText(html)).toContain('Sub total ₹276.25 Round off -₹0.25 Total ₹276.00');
    }
    for (const receipt of receipts) expect(readText(receipt)).toMatch(/250 GMS, 3 BOX/);
  });

  test.each([
    ['CGST 6.00, SGST 6.00', 'gst', ['cgst 6', 'sgst 6', 'other 1'], ['6%', '6.00', '6%', '6.00']],
    ['IGST 12.00', 'igst', ['igst 12', 'other 1'], ['12%', '12.00']],
  ] as const)(
    '%s and a tax other than GST add up on every page and receipt, each with its own rate',
    async (gst, taxCode, parts, cells) => {
      const { bill, preview } = await openPrintShop();
      const components = parts.map((part) => {
        const [kind, rate = ''] = part.split(' ');
        const name = kind === 'other' ? 'Mandi tax' : undefined;
        return { kind: kind as TaxComponentKind, rate: toDecimal(rate), name };
      });
      const levied = { gstRate: toDecimal('12'), taxCode, components, hsnSac: '1001' };
      const wheat = line('plain', '1', { ...levied, mrp: toDecimal('120') });
      const [modern, boxed, roll, text] = papersOf((await preview(await bill('sale', { lines: [wheat] }))).current);
      for (const html of [modern, boxed]) {
        const taxes = readRows(html, 'tax');
        expect(taxes[0]?.slice(-2)).toEqual(['Mandi tax 1%', 'Total tax']);
        expect(taxes.slice(1)).toEqual([['1001', '100.00', ...cells, '1.00', '13.00']]);
        expect(readText(html)).toMatch(
          /113.00 Total .* 13.00 .*Sub total ₹113.00 Incl. Mandi tax 1% ₹1.00 Total ₹113.00/,
        );
        expect(readText(html)).toContain('You saved ₹7.00');
      }
      const breakup = `1001 @12% on 100.00: ${gst}, Mandi tax 1% 1.00`;
      for (const receipt of [roll, text]) expect(readText(receipt)).toContain(breakup);
    },
  );

  test('a bill with only a tax other than GST prints that tax, but no GST and not the title "Tax Invoice"', async () => {
    const { bill, preview, data, set } = await openPrintShop();
    await addRow(data.db, 'tax_rates', { id: 'mandi', name: 'Mandi tax', component: 'other', percent: '2' });
    const levied = { gstRate: toDecimal('0'), taxCode: 'none', taxRateId: 'mandi', hsnSac: '1001' } as const;
    const components = [{ kind: 'other', rate: toDecimal('2') }] as const;
    const id = await bill('sale', { lines: [line('plain', '1', { ...levied, components })] });
    const shown = await preview(id);
    const totals = () => readText(shown.current.html ?? '').match(/Sub total .* Received/)?.[0];
    expect(shown.current.model?.title).toBe('Bill of Supply');
    expect(readRows(shown.current.html ?? '', 'tax')).toEqual([
      ['HSN/SAC', 'Taxable amount', 'Mandi tax 2%', 'Total tax'],
      ['1001', '100.00', '2.00', '2.00'],
    ]);
    expect(totals()).toBe('Sub total ₹102.00 Incl. Mandi tax 2% ₹2.00 Total ₹102.00 Received');
    await set({ 'print.tax_details': false });
    await waitFor(() => expect(readRows(shown.current.html ?? '', 'tax')).toEqual([]));
    expect(totals()).toBe('Sub total ₹102.00 Incl. Mandi tax 2% ₹2.00 Total ₹102.00 Received');
  });

  test.each(['by this version', 'by an older one'])(
    'a bill that was stored %s prints unchanged after its firm has changed its GST scheme',
    async (version) => {
      const { bill, preview, data } = await openPrintShop();
      const schemes = ['regular', 'composition', 'unregistered'] as const;
      const printedText = new Map<string, string>();
      const print = async (id: string) =>
        papersOf((await preview(id)).current)
          .map(readText)
          .join();
      for (const scheme of schemes) {
        await register(data.db, scheme);
        const id = await bill();
        printedText.set(id, await print(id));
      }
      expect([...printedText.values()]).toEqual([
        expect.stringMatching(/Tax Invoice.*CGST/),
        expect.stringMatching(/Bill of Supply composition taxable person/),
        expect.not.stringMatching(/Tax Invoice|composition|GST/),
      ]);
      if (version !== 'by this version') await data.db.execute('UPDATE invoices SET agreed = NULL');
      for (const scheme of schemes) {
        await register(data.db, scheme);
        for (const [id, paper] of printedText) expect(await print(id)).toBe(paper);
      }
    },
  );

  test('a line with a GST tax group that was charged IGST is printed under IGST', async () => {
    const { bill, preview } = await openPrintShop();
    const { model } = (
      await preview(await bill('sale', { supplyType: 'sez_igst', partyId: shop.farCustomer, placeOfSupply: '29' }))
    ).current;
    expect(model?.totals.taxRows).toMatchObject([{ kind: 'igst', igst: '36.00' }]);
  });

  test('a challan without amounts shows none: not on its slip, in a QR code or in a message', async () => {
    const { bill, preview, print } = await openPrintShop({
      settings: { 'txn.challan': true, 'txn.challan_print_amount': false, 'print.acknowledgement': true },
    });
    const soap = { ...twoSoaps, mrp: toDecimal('150'), discount: toDecimal('7') };
    const actions = (await preview(await bill('challan', { lines: [soap] }))).current;
    for (const theme of ['modern', 'gst']) {
      const html = actions.printable?.page(theme) ?? '';
      expect(readText(html)).toContain('Acknowledgement');
      expect(readText(html)).not.toMatch(/₹|\d\.\d\d|236|Rupees/);
      expect(html).not.toContain('<svg');
    }
    const roll = (theme: 'theme1' | 'theme3') =>
      actions.printable?.rollPage({ ...defaultReceiptOptions, theme }, { paper: 'mm80', textSize: 'small' });
    for (const receipt of [actions.receiptPreview ?? '', roll('theme1') ?? '', roll('theme3') ?? '']) {
      expect(readText(receipt)).toMatch(/Soap.* 2 PCS/);
      expect(readText(receipt)).not.toMatch(/Rs|\d\.\d\d|236|MRP|saved/);
    }
    await actions.share('sms');
    expect(print.share.mock.calls[0]?.[1].text).toBe('Delivery Challan INV/26-27/7 from A & B Stores');
  });

  test('an order prints a UPI QR code until a part of it is billed', async () => {
    const { bill, preview, data } = await openPrintShop();
    const order = await bill('sale_order');
    const shown = await preview(order);
    expect(shown.current.model?.footer.upiPayload).toContain('am=236.00');
    const conversion = { sources: [order], bulk: false, keepOpen: true };
    await data.finalizer.finalizeNew(documentInput('sale', { placeOfSupply: '33', lines: [twoSoaps], conversion }));
    await waitFor(() => expect(shown.current.model?.footer.upiPayload).toBeNull());
  });

  test('an order prints its advance until its bill is cancelled', async () => {
    const { bill, preview, data } = await openPrintShop();
    const order = await bill('sale_order', { receivedRows: [{ mode: 'cash', amountMinor: 5_000n }] });
    const shown = await preview(order);
    const money = () => {
      const { received, balance } = shown.current.model?.totals ?? {};
      return [received, balance, shown.current.model?.footer.upiPayload?.match(/am=[\d.]+/)?.[0] ?? null];
    };
    expect(money()).toEqual(['₹50.00', '₹186.00', 'am=186.00']);
    const billed = documentInput('sale', {
      placeOfSupply: '33',
      lines: [twoSoaps],
      receivedRows: [{ mode: 'advance', amountMinor: 5_000n }],
      conversion: { sources: [order], bulk: false },
    });
    await data.finalizer.finalizeNew(billed, { id: 'billed' });
    await waitFor(() => expect(money()).toEqual(['₹50.00', null, null]));
    await data.finalizer.cancelInvoice('billed', 'Returned');
    await waitFor(() => expect(money()).toEqual(['₹0.00', null, null]));
  });

  test('free goods are part of the quantity, unless they have a column of their own', async () => {
    const { bill, preview, set } = await openPrintShop();
    const shown = await preview(await bill('sale', { lines: [{ ...twoSoaps, freeQty: toDecimal('1') }] }));
    const cells = () => readRows(shown.current.html ?? '', 'items')[1];
    expect(cells()).toContain('2 + 1');
    expect(shown.current.printable?.receipt(defaultReceiptOptions).lines[0]?.qty).toBe('2+1 PCS');
    const columns = ['qty', 'free_qty'].map((key) => ({ key, on: true, label: '' }));
    await set({ 'print.item_columns': JSON.stringify(columns) });
    await waitFor(() => expect(cells()).toEqual(['2', '1', 'Soap']));
  });

  test("a line's description and the custom fields are printed under the item and the party, on every page and receipt", async () => {
    const { bill, preview, data } = await openPrintShop();
    await data.db.execute("UPDATE items SET description = 'of today' WHERE id = ?", [shop.soap]);
    const fields = [
      ['Scent', shop.soap, { text_value: 'Rose' }, 'text'],
      ['Organic', shop.soap, { bool_value: 1 }, 'checkbox'],
      ['Route', shop.customer, { text_value: 'North' }, 'text'],
      ['Since', shop.customer, { date_value: '2024-01-31' }, 'date'],
    ] as const;
    for (const [label, entity_id, value, type] of fields) {
      await addRow(data.db, 'custom_field_defs', { id: label, label, type, show_on_print: 1 });
      await addRow(data.db, 'custom_field_values', { id: label, field_id: label, entity_id, ...value });
    }
    const soap = { ...twoSoaps, itemDescription: 'wrapped as a gift' };
    const papers = papersOf((await preview(await bill('sale', { lines: [soap] }))).current);
    for (const paper of papers.map(readText)) {
      expect(paper).toMatch(/Asha .*Route: North .*Since: 31\/01\/2024 .*Soap/);
      expect(paper).toMatch(/Soap .*Organic: Yes/);
      for (const text of ['Scent: Rose', 'wrapped as a gift']) expect(paper.split(text)).toHaveLength(2);
      expect(paper).not.toContain('of today');
    }
  });

  test('a composition dealer declares the scheme at the top of a bill of supply, and no return prints "You saved"', async () => {
    const { bill, preview, data } = await openPrintShop();
    await data.db.execute("UPDATE firms SET gst_registration = 'composition'");
    const soap = { ...twoSoaps, mrp: toDecimal('150') };
    for (const paper of papersOf((await preview(await bill('sale', { lines: [soap] }))).current)) {
      expect(readText(paper)).toMatch(
        /Bill of Supply composition taxable person, not eligible to collect tax on supplies .*You saved/,
      );
    }
    for (const docType of ['credit_note', 'purchase', 'debit_note'] as const) {
      const { model } = (await preview(await bill(docType, { lines: [soap] }))).current;
      expect([model?.declaration, model?.totals.youSaved]).toEqual(['', null]);
    }
  });

  test('a sale printed as a challan keeps its amounts and captions, and gets the signature boxes and the slip', async () => {
    const { bill, preview } = await openPrintShop();
    expect((await preview(await bill(), 'invoice', { asChallan: true })).current.model).toMatchObject({
      title: 'Delivery Challan',
      labels: { billTo: 'Bill to' },
      totals: { hidden: false, grandTotal: '₹236.00' },
      footer: { receivedBy: true, deliveredBy: true, acknowledgement: true },
    });
  });

  test.each([
    [
      'estimate',
      {},
      { labels: { billTo: 'Estimate For' }, totals: { received: null, balance: null, partyBalance: null } },
    ],
    [
      'sale_order',
      {},
      { labels: { received: 'Advance' }, totals: { partyBalance: null }, footer: { acknowledgement: true } },
    ],
    [
      'credit_note',
      {},
      { labels: { received: 'Paid' }, totals: { partyBalance: '-₹236.00' }, footer: { bank: null, upiId: null } },
    ],
    [
      'expense',
      { partyId: null, paymentMode: 'cash' },
      { billTo: null, labels: { cashSale: '—' }, doc: { extra: [{ value: 'Rent' }] } },
    ],
    [
      'purchase',
      { reverseCharge: true, supplierBillNo: 'M-4' },
      {
        billTo: { name: 'Mills', gstin: '27ABCDE1234F1Z0' },
        doc: { extra: [{ value: 'M-4' }, { label: 'Reverse charge', value: 'Yes' }] },
        totals: {
          subtotal: '₹200.00',
          itemsTotal: '₹236.00',
          taxIncluded: false,
          reverseCharge: { total: '₹236.00', tax: '₹36.00' },
          grandTotal: '₹200.00',
        },
      },
    ],
    [
      'sale',
      {
        partyId: null,
        paymentMode: 'bank',
        received: { mode: 'upi', bankAccountId: shop.bankId },
        billingName: 'Walk-in',
        lines: [line('plain', '1', { gstRate: toDecimal('0') })],
      },
      {
        title: 'Bill of Supply',
        billTo: { name: 'Walk-in' },
        doc: { paymentMode: 'UPI' },
        lines: [{ tax_pct: '0', tax_amount: '0.00' }],
        totals: { taxMode: 'intra' },
      },
    ],
  ] as const)('%s', async (docType, more, expected) => {
    const { bill, preview } = await openPrintShop({
      settings: { 'print.party_balance': true, 'print.payment_mode': true, 'tax.reverse_charge': true },
    });
    expect((await preview(await bill(docType, more))).current.model).toMatchObject(expected);
  });

  test('the page follows a payment and a cancellation, and its QR code has the open amount', async () => {
    const { bill, preview, data } = await openPrintShop({ settings: { 'print.amount_decimals': false } });
    const invoiceId = await bill();
    const shown = await preview(invoiceId);
    const { paymentId } = await data.finalizer.finalizePayment(
      paymentInput(10_050n, { links: [{ invoiceId, amountMinor: 10_050n }] }),
    );
    await waitFor(() =>
      expect(shown.current.model?.totals).toMatchObject({
        grandTotal: '₹236',
        received: '₹100.50',
        balance: '₹135.50',
      }),
    );
    expect(shown.current.model?.footer.upiPayload).toContain('am=135.50');

    const { paymentId: secondPaymentId } = await data.finalizer.finalizePayment(
      paymentInput(13_550n, { links: [{ invoiceId, amountMinor: 13_550n }] }),
    );
    await waitFor(() => expect(shown.current.model?.footer.upiPayload).toBeNull());

    await data.db.execute('DELETE FROM payment_allocations WHERE payment_id IN (?, ?)', [paymentId, secondPaymentId]);
    await data.db.execute("UPDATE invoices SET status = 'cancelled' WHERE id = ?", [invoiceId]);
    await waitFor(() =>
      expect(shown.current.model).toMatchObject({
        doc: { cancelled: '' },
        totals: { received: null, balance: null },
        footer: { upiPayload: null, bank: { accountNo: '77' } },
      }),
    );
  });

  test('batches get their columns, and custom fields their blocks', async () => {
    const fields = ['batch', 'expiry_date', 'size', 'mrp'].map((name) => [`item_fields.${name}`, true]);
    const settings = Object.fromEntries(fields);
    const { bill, preview, data } = await openPrintShop({ settings });
    const batch = { batchNo: 'B7', expDate: '2027-11-30', mrp: '95' };
    const id = await bill('purchase', { lines: [twoSoaps, line('syrup', '1', { batch })] });
    for (const [label, section, shown] of [
      ['Lorry', 'transport', 1],
      ['Agent', 'general', 1],
      ['Secret', 'general', 0],
    ] as const) {
      await addRow(data.db, 'custom_field_defs', { id: label, label, section, type: 'text', show_on_print: shown });
      await addRow(data.db, 'custom_field_values', {
        id: label,
        field_id: label,
        entity: 'invoice',
        entity_id: id,
        text_value: 'v',
      });
    }
    const { model } = (await preview(id)).current;
    expect(model?.columns.map(({ key }) => key).slice(0, 5)).toEqual(['sl', 'name', 'batch_no', 'expiry', 'hsn']);
    expect(model).toMatchObject({
      lines: [{ mrp: '' }, { batch_no: 'B7', expiry: '11/2027', mrp: '95.00' }],
      transport: [{ label: 'Lorry' }],
      custom: [{ label: 'Agent' }],
    });
    const { orgId, companyId } = shop;
    await act(() => data.repos.settings.set({ orgId, companyId, key: 'item_fields.mrp', value: false }));
    await waitFor(async () => expect((await preview(id)).current.model?.lines[1]).toMatchObject({ mrp: '' }));
  });
});

describe('a payment', () => {
  test('with a discount and money left over; its receipt page keeps a name in Hindi', async () => {
    const { bill, preview, data } = await openPrintShop({ settings: { 'thermal.printing_type': 'local_language' } });
    await data.db.execute("UPDATE parties SET name = 'राम किराना' WHERE id = ?", [shop.customer]);
    const links = [{ invoiceId: await bill('sale', { lines: [line('plain', '10')] }), amountMinor: 80_000n }];
    const { paymentId } = await data.finalizer.finalizePayment(paymentInput(100_000n, { discountMinor: 5000n, links }));
    const { html, thermalHtml, latinOnly } = (await preview(paymentId, 'payment')).current;
    expect(readText(html ?? '')).toContain(
      'Amount received ₹1,000.00 Discount ₹50.00 Total ₹1,050.00 Amount in words: One Thousand Rupees Only ' +
        'Bills settled Bill No. Bill date Bill total Settled INV/26-27/7 15/06/2025 ₹1,180.00 ₹800.00 Not linked to a bill ₹250.00',
    );
    expect(readText(thermalHtml ?? '')).toMatch(
      /Received from: राम किराना .* Total : Rs 1,050.00 Not linked to a bill : Rs 250.00/,
    );
    expect(latinOnly).toBe(false);
  });

  test('a split payment to a supplier', async () => {
    const { preview, data } = await openPrintShop();
    const upi = { mode: 'upi', amountMinor: 100n, bankAccountId: shop.bankId };
    const rows = [{ mode: 'cash', amountMinor: 300n }, { ...upi, reference: '41' }, upi];
    const { paymentId } = await data.finalizer.finalizePayment(
      paymentInput(500n, { kind: 'out', partyId: shop.supplier, rows }),
    );
    const shown = await preview(paymentId, 'payment');
    const { paymentModel, receiptPreview } = shown.current;
    expect(paymentModel).toMatchObject({
      title: 'Payment Voucher',
      doc: { mode: 'Cash, UPI', reference: '', bankAccount: '' },
      rows: [
        { label: 'Cash', value: '₹3.00' },
        { label: 'UPI (41) · Current account' },
        { label: 'UPI · Current account' },
      ],
    });
    expect(receiptPreview).toMatch(/Paid to: Mills\n-+\nAmount paid +Rs 5.00\n {2}Cash +Rs 3.00\n/);
    await data.finalizer.cancelPayment(paymentId, 'cheque bounced');
    await waitFor(() => expect(readText(shown.current.html ?? '')).toContain('Reason cheque bounced'));
    expect(shown.current.receiptPreview).toContain('*** CANCELLED ***\nReason: cheque bounced\n');
  });

  test.each([
    ['prices.cost.view', /Bills settled Bill No. Bill date Bill total Settled .* ₹236.00 ₹40.00/, 1],
    ['payments.out', /Bills settled Bill No. Bill date Settled .*\d{4} ₹40.00/, 1],
    ['payments.in', /Fifty Rupees Only Not linked to a bill ₹10.00/, 0],
  ])(
    'a voucher to a supplier names the settled bills only to users who see costs or pay suppliers: %s',
    async (permission, printed, lines) => {
      const { bill, preview, data } = await openPrintShop();
      await addRow(data.db, 'roles', { id: 'own', name: 'Own', permissions: JSON.stringify(['print', permission]) });
      await addRow(data.db, 'company_members', {
        id: 'me',
        user_id: shop.userId,
        role: 'custom',
        custom_role_id: 'own',
      });
      const links = [{ invoiceId: await bill('purchase'), amountMinor: 4_000n }];
      const paid = paymentInput(5_000n, { kind: 'out', partyId: shop.supplier, links });
      const { paymentId } = await data.finalizer.finalizePayment(paid);
      const { html, paymentModel } = (await preview(paymentId, 'payment')).current;
      expect(readText(html ?? '')).toMatch(printed);
      expect(paymentModel?.settled).toHaveLength(lines);
    },
  );
});

test("the sample bill follows the company's settings", async () => {
  const { wrapper, set } = await openPrintShop({
    settings: { 'item_fields.serial': true, 'print.party_balance': true },
  });
  const { result } = renderHook(useSamplePrintModel, { wrapper });
  await waitFor(() => expect(result.current.isLoading).toBe(false));
  expect(result.current.model).toMatchObject({
    company: { name: 'A & B Stores', address: [], phone: '90000 12345' },
    totals: { partyBalance: '₹12,340.00' },
    footer: { upiId: 'x@y' },
  });
  expect(result.current.model.lines.map(({ details, batch_no }) => details ?? batch_no)).toEqual([
    undefined,
    undefined,
    ['Serial No.: SN1001, SN1002'],
  ]);
  await set({ 'print.show_phone': false });
  await waitFor(() => expect(result.current.receipt.header.join()).not.toContain('Phone'));
  expect(result.current.html).not.toContain('90000 12345');
  await set({ 'print.amount_decimals': false, 'print.amount_grouping': false });
  await waitFor(() => expect(readText(result.current.html)).toContain('4350 2 Sambar'));
  expect(result.current.model.totals).toMatchObject({ grandTotal: '₹5784', partyBalance: '₹12340' });
});

test('amounts and dates', () => {
  const all = { grouping: true, decimals: true, symbol: true };
  expect([
    printMinor(-12_345_678n, all),
    printMinor(12_345_600n, { ...all, decimals: false, symbol: false }),
    printMinor(12_345_650n, { grouping: false, decimals: false, symbol: true }),
    printDecimal(toDecimal('-0.004'), all),
    printDecimal(toDecimal('100'), { ...all, decimals: false }, 0),
    ...['2026-03-05T10:00:00Z', '05-03-2026', null].map(printDate),
  ]).toEqual(['-₹1,23,456.78', '1,23,456', '₹123456.50', '₹0.00', '₹100', '05/03/2026', '05-03-2026', '']);
});
