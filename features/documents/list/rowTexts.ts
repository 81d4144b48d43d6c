import type { T } from '@/core/messages/useT';
import type { InvoiceListRow } from '@/data/documents/invoiceList';
import { paymentTypeOf } from '../../shared/documents/docFamily';
import { rowPartyLabel, saleStatus } from '../../shared/documents/saleStatus';
import { amountView } from '../../shared/values/amounts';
import { amountIfAny } from '../view/saleViewRecord';
import { billNoOf, salesRowCells } from './salesColumns';

export type ListedDocument = InvoiceListRow;

export type DocRowTexts = ReturnType<typeof docRowTexts>;

/** What the rows of a list of documents show on that day. */
export const docRowTexts = (today: string, t: T) => ({
  statusOf: (row: ListedDocument) => saleStatus(row, today),
  amountOf: (row: ListedDocument) => amountView(row.grandTotalMinor),
  balanceOf: (row: ListedDocument) => amountView(row.balanceMinor),
  loyaltyOf: (row: ListedDocument) => amountIfAny(row.loyaltyValueMinor),
  cellsOf: (row: ListedDocument) => salesRowCells(row, today, t),
  partyOf: rowPartyLabel,
  paymentTypeOf,
  billNoOf,
});
