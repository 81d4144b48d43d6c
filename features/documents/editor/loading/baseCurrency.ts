import type { Invoice } from '@/data/documents/invoice';
import type { InvoiceLine } from '@/data/documents/invoiceLine';

// The editor only writes in the company's own currency. Amounts from a document in a foreign currency are converted at
// its exchange rate: otherwise the return of 100 dollars would credit 100 rupees.

export const lineInBaseCurrency = (line: InvoiceLine, { exchangeRate }: Invoice): InvoiceLine => ({
  ...line,
  unitPrice: line.unitPrice.times(exchangeRate),
  discount: line.discount.times(exchangeRate),
});

export const invoiceInBaseCurrency = (inv: Invoice): Invoice => ({
  ...inv,
  docDiscount: inv.docDiscount.times(inv.exchangeRate),
});
