import { useT } from '@/core/messages/useT';
import type { NumberNotice } from '@/features/documents/numbering/numberTake';
import { Note } from '@/ui/text/Note';

export function NumberNoticeNote({ notice }: { readonly notice: NumberNotice | null }) {
  const t = useT();
  if (!notice) return null;
  return (
    <Note icon={notice.tone === 'info' ? 'info' : 'cloud-off'} tone={notice.tone === 'negative' ? 'danger' : 'info'}>
      {t(notice.message, notice.values)}
    </Note>
  );
}
