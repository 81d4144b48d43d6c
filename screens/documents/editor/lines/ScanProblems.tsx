import { toUserError } from '@/core/api/userError';
import { useCan } from '@/core/company/permissions';
import { useT } from '@/core/messages/useT';
import { Perm } from '@/domain/company/permissions';
import type { DocumentEditor } from '@/features/documents/editor/useDocumentEditor';
import { ScanNote } from '../../../shared/scanning/ScanNote';

/** Lists the scanned codes that could not be added to the bill. */
export function ScanProblems({ scans }: Pick<DocumentEditor, 'scans'>) {
  const t = useT();
  const mayEdit = String(useCan(Perm.itemsWrite));
  const { notFound, inactive, unchosen, failed, inText, clear } = scans;
  const codes = notFound.join(', ');
  const lines = [
    notFound.length === 1 && t('sales_scanNotFound', { code: codes }),
    notFound.length > 1 && t('bs_scanNotFound', { codes }),
    ...inactive.map((item) => t('items_codeInactive', { ...item, mayEdit })),
    ...unchosen.map((code) => t('sales_scanUnchosen', { code })),
    ...inText.map(({ name }) => t('sales_scanInText', { name })),
    failed && `${failed.codes.join(', ')}: ${t(toUserError(failed.error).message)}`,
  ].filter(Boolean);
  return lines.length > 0 && <ScanNote text={lines.join('\n')} onClose={clear} />;
}
