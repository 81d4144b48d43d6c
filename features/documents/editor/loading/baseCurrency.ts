import type { Invoice } from '@/data/documents/invoice';
import type { InvoiceLine } from '@/data/documents/invoiceLine';

// The editor writes only in the company's own currency. What is made from a foreign document takes its amounts at that
// document's rate, or the return of 100 dollars would credit 100 rupees.

export const lineInBaseCurrency = (line: InvoiceLine, { exchangeRate }: Invoice): InvoiceLine => ({
  ...line,
  unitPrice: line.unitPrice.times(exchangeRate),
  discount: line.discount.times(exchangeRate),
});

export const invoiceInBaseCurrency = (inv: Invoice): Invoice => ({
  ...inv,
  docDiscount: inv.docDiscount.times(inv.exchangeRate),
});
