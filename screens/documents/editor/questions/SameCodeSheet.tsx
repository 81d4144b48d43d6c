import { useT } from '@/core/messages/useT';
import type { DocumentEditor } from '@/features/documents/editor/useDocumentEditor';
import { decimalView } from '@/features/shared/values/amounts';
import { OptionSheet } from '@/ui/sheets/OptionSheet';

/** Asks which of several items a scanned code means. */
export function SameCodeSheet({ question }: { readonly question: DocumentEditor['sameCode'] }) {
  const t = useT();
  if (!question) return null;
  const { code, items, answer } = question;
  return (
    <OptionSheet
      open
      title={t('scan_whichItem', { code })}
      options={items.map(({ id, name, salePrice }) => ({
        value: id,
        label: name,
        subtitle: salePrice ? decimalView(salePrice).text : undefined,
      }))}
      onPick={(id) => answer(items.find((item) => item.id === id) ?? null)}
      onClose={() => answer(null)}
    />
  );
}
