import type { DbTransaction } from '../database';
import { amendInvoice } from './amend';
import {
  type CreateOptions,
  cancelReason,
  type FinalizerContext,
  type FinalizerParts,
  liveInvoice,
  type OperationOptions,
  operationContext,
} from './context';
import { finalizeInTx } from './document';
import type { BillLinkInput, DocumentInput } from './documentInput';
import { finalizeInvoice } from './draft';
import { cancelInvoice, deleteInvoice } from './endDocument';
import { writeBillLinks } from './links';
import { type NumberRequest, previewNumber, sharedCursors } from './numbers';
import type { FinalizeResult, NumberPreview, SharedCursor } from './records';

/**
 * The only way to write documents, payments and transfers. Each operation is one write transaction: whatever fails in it,
 * nothing of it stays.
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

  sharedCursors(companyId: string): Promise<SharedCursor[]> {
    return sharedCursors(this.parts.db, companyId);
  }

  amendInvoice(id: string, input: DocumentInput, options: OperationOptions = {}): Promise<FinalizeResult> {
    return this.write(options, (tx, ctx) => amendInvoice(tx, ctx, id, input));
  }

  async cancelInvoice(id: string, reason: string, options: OperationOptions = {}): Promise<void> {
    const given = cancelReason(reason);
    await this.write(options, (tx, ctx) => cancelInvoice(tx, ctx, id, given));
  }

  deleteInvoice(id: string, options: OperationOptions = {}): Promise<void> {
    return this.write(options, (tx, ctx) => deleteInvoice(tx, ctx, id));
  }

  /** Sets a bill off against exactly the listed bills of the other side. */
  setBillLinks(id: string, links: readonly BillLinkInput[], options: OperationOptions = {}): Promise<void> {
    return this.write(options, async (tx, ctx) => {
      await liveInvoice(tx, id);
      await writeBillLinks(tx, ctx, id, links);
    });
  }
}
