import type { AllocationRow } from '@/domain/documents/allocation';
import type { DbTransaction } from '../store/database';
import {
  type CreateOptions,
  cancelReason,
  type FinalizerContext,
  type FinalizerParts,
  liveInvoice,
  type OperationOptions,
  operationContext,
} from './context';
import { amendInvoice } from './documents/amend';
import { finalizeInTx } from './documents/document';
import type { BillLinkInput, DocumentInput } from './documents/documentInput';
import { finalizeInvoice } from './documents/draft';
import { cancelInvoice, deleteInvoice } from './documents/endDocument';
import type { AmendOptions } from './filledFrom';
import { applyAdvance, moveExtraToAdvance } from './links/advances';
import { changedBillLinks, writeBillLinks } from './links/links';
import { noteShared } from './numbering/numberingDevices';
import { type NumberRequest, previewNumber, sharedCursors } from './numbering/numbers';
import { isNumberUsed, type NumberSpace } from './numbering/usedNumbers';
import type { PaymentInput } from './payments/paymentInput';
import { amendPayment, cancelPayment, deletePayment, finalizePayment, setPaymentLinks } from './payments/payments';
import type { FinalizeResult, NumberPreview, PaymentResult, SharedCursor } from './records';
import { deleteStockTransfer, type StockTransferOptions, saveStockTransfer } from './transfers/stockTransfers';
import type { CashTransferInput, StockTransferInput } from './transfers/transferInput';
import { amendTransfer, deleteTransfer, saveTransfer } from './transfers/transfers';

/**
 * Saves, changes and deletes documents, payments and transfers. Each operation is one write transaction: if any part of
 * it fails, nothing is written.
 */
export class Finalizer {
  private readonly parts: FinalizerParts;

  constructor(parts: FinalizerParts) {
    this.parts = parts;
  }

  private write<T>(
    { now }: OperationOptions,
    work: (tx: DbTransaction, ctx: FinalizerContext) => Promise<T>,
  ): Promise<T> {
    const ctx = operationContext(this.parts, now);
    return this.parts.db.writeTransaction((tx) => work(tx, ctx));
  }

  finalizeNew(input: DocumentInput, options: CreateOptions = {}): Promise<FinalizeResult> {
    return this.write(options, (tx, ctx) => finalizeInTx(tx, ctx, input, options.id ?? ctx.uuid()));
  }

  finalizeInvoice(id: string, options: OperationOptions = {}): Promise<FinalizeResult> {
    return this.write(options, (tx, ctx) => finalizeInvoice(tx, ctx, id));
  }

  previewNumber(request: NumberRequest): Promise<NumberPreview> {
    return previewNumber(this.parts.db, this.parts.deviceId, request);
  }

  /**
   * Call it when the service starts to issue the numbers of the shared series. The numbers that this device issues
   * offline then contain `letter`.
   */
  noteShared(letter: string): Promise<void> {
    return noteShared(this.parts.db, this.parts.deviceId, letter);
  }

  isNumberUsed(space: NumberSpace, number: string): Promise<boolean> {
    return isNumberUsed(this.parts.db, space, number);
  }

  sharedCursors(companyId: string): Promise<SharedCursor[]> {
    return sharedCursors(this.parts.db, companyId);
  }

  amendInvoice(id: string, input: DocumentInput, options: AmendOptions = {}): Promise<FinalizeResult> {
    return this.write(options, (tx, ctx) => amendInvoice(tx, ctx, id, input, options.filledFrom));
  }

  async cancelInvoice(id: string, reason: string, options: OperationOptions = {}): Promise<void> {
    const trimmedReason = cancelReason(reason);
    await this.write(options, (tx, ctx) => cancelInvoice(tx, ctx, id, trimmedReason));
  }

  deleteInvoice(id: string, options: OperationOptions = {}): Promise<void> {
    return this.write(options, (tx, ctx) => deleteInvoice(tx, ctx, id));
  }

  finalizePayment(input: PaymentInput, options: CreateOptions = {}): Promise<PaymentResult> {
    return this.write(options, (tx, ctx) => finalizePayment(tx, ctx, input, options.id ?? ctx.uuid()));
  }

  amendPayment(id: string, input: PaymentInput, options: AmendOptions = {}): Promise<PaymentResult> {
    return this.write(options, (tx, ctx) => amendPayment(tx, ctx, id, input, options.filledFrom));
  }

  async cancelPayment(id: string, reason: string, options: OperationOptions = {}): Promise<void> {
    const trimmedReason = cancelReason(reason);
    await this.write(options, (tx, ctx) => cancelPayment(tx, ctx, id, trimmedReason));
  }

  deletePayment(id: string, options: OperationOptions = {}): Promise<void> {
    return this.write(options, (tx, ctx) => deletePayment(tx, ctx, id));
  }

  /** Returns the id of the transfer. */
  saveTransfer(input: CashTransferInput, options: CreateOptions = {}): Promise<string> {
    return this.write(options, (tx, ctx) => saveTransfer(tx, ctx, input, options.id ?? ctx.uuid()));
  }

  amendTransfer(id: string, input: CashTransferInput, options: AmendOptions = {}): Promise<void> {
    return this.write(options, (tx, ctx) => amendTransfer(tx, ctx, id, input, options.filledFrom));
  }

  deleteTransfer(id: string, options: OperationOptions = {}): Promise<void> {
    return this.write(options, (tx, ctx) => deleteTransfer(tx, ctx, id));
  }

  /** Returns the id of the transfer. */
  saveStockTransfer(input: StockTransferInput, options: StockTransferOptions = {}): Promise<string> {
    return this.write(options, (tx, ctx) =>
      saveStockTransfer(tx, ctx, input, options.id ?? ctx.uuid(), options.confirmShort),
    );
  }

  deleteStockTransfer(id: string, options: OperationOptions = {}): Promise<void> {
    return this.write(options, (tx, ctx) => deleteStockTransfer(tx, ctx, id));
  }

  /**
   * Links a payment to the listed bills and unlinks all others. With `filledFrom`, links that another device has stored
   * since the form was filled are kept.
   */
  setPaymentLinks(id: string, links: readonly AllocationRow[], options: AmendOptions = {}): Promise<void> {
    return this.write(options, (tx, ctx) => setPaymentLinks(tx, ctx, id, links, options.filledFrom));
  }

  /** Unlinks the overpaid part of a bill's payments, so that this money can settle other bills. */
  moveExtraToAdvance(id: string, options: OperationOptions = {}): Promise<void> {
    return this.write(options, (tx, ctx) => moveExtraToAdvance(tx, ctx, id));
  }

  /** Settles a bill with the party's unused payments and returned goods, and returns the settled amount. */
  applyAdvance(id: string, options: OperationOptions = {}): Promise<bigint> {
    return this.write(options, (tx, ctx) => applyAdvance(tx, ctx, id));
  }

  /**
   * Replaces the set-offs of a bill with the listed ones. With `filledFrom`, set-offs that another device has stored
   * since the form was filled are kept.
   */
  setBillLinks(id: string, links: readonly BillLinkInput[], options: AmendOptions = {}): Promise<void> {
    return this.write(options, async (tx, ctx) => {
      await liveInvoice(tx, id);
      const changed = await changedBillLinks(tx, id, links, options.filledFrom);
      if (changed) await writeBillLinks(tx, ctx, id, changed);
    });
  }
}
