import type { T } from '@/core/messages/useT';
import type { InvoiceListRow } from '@/data/documents/invoiceList';
import { paymentTypeOf } from '../../shared/documents/docFamily';
import { rowPartyLabel, saleStatus } from '../../shared/documents/saleStatus';
import { amountIfAny, amountView } from '../../shared/values/amounts';
import { billNoOf, salesRowCells } from './salesColumns';

export type ListedDocument = InvoiceListRow;

export type DocRowTexts = ReturnType<typeof docRowTexts>;

/**
 * Texts for the rows of a list of documents. `today` tells which bills are overdue. Without `priced`, `amountOf` and
 * `balanceOf` return null.
 */
export const docRowTexts = (today: string, t: T, priced = true) => ({
  statusOf: (row: ListedDocument) => saleStatus(row, today),
  amountOf: (row: ListedDocument) => (priced ? amountView(row.grandTotalMinor) : null),
  balanceOf: (row: ListedDocument) => (priced ? amountView(row.balanceMinor) : null),
  loyaltyOf: (row: ListedDocument) => amountIfAny(row.loyaltyValueMinor),
  cellsOf: (row: ListedDocument) => salesRowCells(row, today, t),
  partyOf: rowPartyLabel,
  paymentTypeOf,
  billNoOf,
});
