import type { PlainMessageId, T } from '@/core/messages/useT';
import type { LinkCandidate } from '@/data/documents/linkedDocuments';
import { BillLinks } from '@/domain/documents/billLinks';
import { type DocType, DocTypeSpecs } from '@/domain/documents/documentTypes';
import { absAmount } from '../../shared/values/amounts';
import { toPaise } from '../../shared/values/paiseText';

export const linkCandidateTypes = (docType: string): DocType[] =>
  DocTypeSpecs.all.map((spec) => spec.docType).filter((other) => BillLinks.canLink(docType, other));

export const linkTypeLabel = (docType: string): PlainMessageId =>
  `docType_${DocTypeSpecs.find(docType)?.docType ?? 'other'}`;

export function linkRowError(text: string | undefined, availableMinor: bigint): PlainMessageId | null {
  if (text === undefined) return null;
  const minor = toPaise(text) ?? 0n;
  if (minor === 'invalid') return 'err_numberInvalid';
  if (minor <= 0n) return 'link_err_amount';
  return minor > availableMinor ? 'link_err_overAvailable' : null;
}

export function matchesLinkSearch({ number, supplierBillNo, totalMinor }: LinkCandidate, search: string): boolean {
  const wanted = search.trim().toLowerCase();
  return [number, supplierBillNo, absAmount(totalMinor)].some((text) => text.toLowerCase().includes(wanted));
}

/** Label for the money that was paid or received with the bill itself. */
export function linkDuringLabel(docType: DocType, side: 'paid' | 'received', t: T): string {
  const type = t(`docType_${docType}`).toLowerCase();
  if (side === 'paid') return t('link_paidDuring', { type });
  return docType === 'sale' ? t('link_receivedDuring') : t('link_receivedDuringType', { type });
}
