import type { PlainMessageId } from '@/core/messages/useT';
import { docPaths } from '@/core/navigation/docPaths';
import { Conversion } from '@/domain/documents/conversion';
import type { DocType } from '@/domain/documents/documentTypes';
import { readAmount } from '../../shared/values/parseAmount';
import type { ConvertSources } from '../editor/editorTarget';

export interface ConvertTarget {
  readonly docType: DocType;
  readonly label: PlainMessageId;
}

const targetLabels: Partial<Record<DocType, PlainMessageId>> = {
  sale_order: 'src_convertToSaleOrder',
  purchase: 'src_convertToPurchase',
};

export const convertTargets = (docType: string): ConvertTarget[] =>
  Conversion.targets(docType).map((type) => ({ docType: type, label: targetLabels[type] ?? 'src_convertToSale' }));

/** The path that opens a new document, filled from the documents in `sources`. `fromParams` parses the path's query. */
export function convertPath(target: DocType, { sources, bulk, returned }: ConvertSources): string {
  const pairs = returned && Object.entries(returned).map(([lineId, qty]) => `${lineId}:${qty}`);
  const query = [`from=${sources.join(',')}`, bulk && 'bulk=1', pairs && `ret=${pairs.join(',')}`];
  return `${docPaths(target).create}?${query.filter(Boolean).join('&')}`;
}

/**
 * Reads the returned quantities from the URL, without negative ones: a URL can be typed by hand, and a negative
 * quantity would bill more than was delivered.
 */
function returnedOf(text: string): Record<string, string> {
  const pairs = text.split(',').flatMap((piece) => {
    const [lineId, qty = ''] = piece.split(':');
    return lineId && readAmount(qty)?.gte(0) ? [[lineId, qty] as const] : [];
  });
  return Object.fromEntries(pairs);
}

export function fromParams(query: Readonly<Partial<Record<'from' | 'bulk' | 'ret', string>>>): ConvertSources | null {
  const { from = '', bulk, ret } = query;
  const sources = [...new Set(from.split(','))].filter(Boolean);
  if (sources.length === 0) return null;
  return { sources, ...(bulk === '1' && { bulk: true }), ...(ret && { returned: returnedOf(ret) }) };
}

export function returnTypeOf(docType: string): DocType | null {
  if (docType === 'sale') return 'credit_note';
  return docType === 'purchase' ? 'debit_note' : null;
}

export const returnPath = (returnType: DocType, billId: string): string =>
  `${docPaths(returnType).create}?returnOf=${billId}`;
