import { Conversion } from '@/domain/documents/conversion';
import { DocTypeSets } from '@/domain/documents/docTypeSets';
import { type DocType, parseDocType } from '@/domain/documents/documentTypes';
import { type Decimal, zero } from '@/domain/money/decimal';
import { Rounding } from '@/domain/money/rounding';
import {
  inUnit,
  lineUnitOf,
  type RemainingLine,
  remainingLinesOfAll,
  sourceStates,
} from '../../documents/conversionSource';
import type { DbTransaction, Row } from '../../store/database';
import { minor, text } from '../../store/rowReaders';
import { insertStamp } from '../../store/rowStamp';
import { insertRows, sqlCodes } from '../../store/sql';
import type { FinalizerContext } from '../context';
import { FinalizeException } from '../failures';
import { title } from '../kinds';
import { advanceOf, inputBillRows, storedBillRows } from '../payments/splits';
import { reversePostings } from '../posting';
import type { ConversionInput, DocumentInput } from './documentInput';

interface Source {
  readonly id: string;
  readonly docType: DocType;
  readonly advanceMinor: bigint;
  readonly lines: readonly RemainingLine[];
}

/**
 * Links a new bill or order to the documents that it was made from, e.g. estimates, and closes them. An order that is
 * billed in part stays open if the user chose so.
 */
export async function writeConversion(
  tx: DbTransaction,
  ctx: FinalizerContext,
  bill: Row,
  input: DocumentInput,
  { sources: sourceIds, bulk: askedBulk, keepOpen }: ConversionInput,
): Promise<void> {
  const ids = [...new Set(sourceIds)];
  if (ids.length === 0) throw new FinalizeException('conversion_no_source');
  const bulk = askedBulk || ids.length > 1;
  const billId = text(bill, 'id');
  const sources = await readSources(tx, ids, billId, input, bulk);

  const advance = sources.reduce((sum, source) => sum + source.advanceMinor, 0n);
  if (bulk && advance !== 0n) throw new FinalizeException('source_not_bulk');
  if (advanceOf(inputBillRows(input)) !== advance) throw new FinalizeException('advance_mismatch');

  const billed = billedBySourceLine(input, sources);
  await insertRows(
    tx,
    'document_links',
    sources.map(({ id, docType, advanceMinor, lines }) => {
      const reduced = lines.some(({ line, remaining }) =>
        // Rounded, because converting a quantity from another unit may change its last digit.
        Rounding.round(remaining.minus(billed.get(text(line, 'id')) ?? zero), Rounding.line).gt(0),
      );
      const closes = Conversion.closes(docType, { bulk, advanceMinor, reduced, keepOpen });
      return { id: ctx.uuid(), source_id: id, bill_id: billId, closes: closes ? 1 : 0, ...insertStamp(input, ctx) };
    }),
  );
}

async function readSources(
  tx: DbTransaction,
  ids: readonly string[],
  billId: string,
  input: DocumentInput,
  bulk: boolean,
): Promise<Source[]> {
  const rows = await tx.getAll(`SELECT * FROM invoices WHERE id IN (${ids.map(() => '?').join(', ')})`, ids);
  const stateOf = await sourceStates(tx, ids);
  const remaining = await remainingLinesOfAll(tx, ids, billId);
  const sources: Source[] = [];
  for (const id of ids) {
    const row = rows.find((candidate) => candidate.id === id);
    if (!row || row.deleted_at || row.status !== 'finalized' || row.company_id !== input.companyId) {
      throw new FinalizeException('source_not_live');
    }
    const docType = parseDocType(text(row, 'doc_type'));
    if (!Conversion.canConvertTo(docType, input.docType) || docType !== (sources[0]?.docType ?? docType)) {
      throw new FinalizeException('source_wrong_type');
    }
    if (text(row, 'party_id') !== (input.partyId ?? '')) throw new FinalizeException('source_other_party');
    const state = stateOf(id, docType);
    if (!Conversion.convertible(state)) throw new FinalizeException('source_converted');
    if (bulk && !Conversion.bulkAllowed(docType, state)) throw new FinalizeException('source_not_bulk');
    sources.push({ id, docType, advanceMinor: minor(row, 'received_minor'), lines: remaining.get(id) ?? [] });
  }
  return sources;
}

/**
 * Returns the quantities that the new document takes from the source lines, by the id of the source line and in its
 * unit.
 */
function billedBySourceLine({ lines }: DocumentInput, sources: readonly Source[]): Map<string, Decimal> {
  const sourceUnits = new Map(
    sources.flatMap((source) => source.lines.map(({ line }) => [text(line, 'id'), lineUnitOf(line)] as const)),
  );
  const billed = new Map<string, Decimal>();
  for (const line of lines) {
    const { sourceLineId, qty } = line;
    if (!sourceLineId) continue;
    const sourceUnit = sourceUnits.get(sourceLineId);
    if (!sourceUnit) throw new FinalizeException('source_line_unknown');
    const before = billed.get(sourceLineId) ?? zero;
    billed.set(sourceLineId, before.plus(inUnit(qty, line, sourceUnit)));
  }
  return billed;
}

/**
 * Reverses the advance of an order whose bill is cancelled or deleted. The money would otherwise stay on the order,
 * which cannot be billed again.
 */
export async function writeBackAdvance(
  tx: DbTransaction,
  ctx: FinalizerContext,
  bill: Row,
  verb: 'Cancel' | 'Delete',
): Promise<void> {
  if (advanceOf(storedBillRows(bill)) === 0n) return;
  const orders = await tx.getAll(
    `SELECT o.* FROM document_links l JOIN invoices o ON o.id = l.source_id
     WHERE l.bill_id = ? AND o.doc_type IN (${sqlCodes(DocTypeSets.orders)}) AND o.received_minor > 0`,
    [text(bill, 'id')],
  );
  const nameOf = (row: Row) => `${title(text(row, 'doc_type'))} ${text(row, 'number')}`.trim();
  for (const order of orders) {
    const narration = `${verb} ${nameOf(bill)}: advance of ${nameOf(order)}`;
    await reversePostings(tx, ctx, order, narration, text(bill, 'doc_date'));
  }
}
