import { useT } from '@/core/messages/useT';
import { useWithoutRate } from '@/features/shared/documents/useWithoutRate';
import { Note } from '@/ui/text/Note';

const NAMED_MOST = 5;

/** Warns about items and charges without a tax rate, because bills would charge no tax on them. */
export function WithoutRateNote({ registers }: { readonly registers?: boolean }) {
  const t = useT();
  const all = useWithoutRate(registers);
  const names = all.slice(0, NAMED_MOST);
  return (
    names.length > 0 && (
      <Note icon="alert" tone="danger">
        {t('firm_withoutRate', { count: all.length, names: names.join(', '), more: all.length - names.length })}
      </Note>
    )
  );
}
