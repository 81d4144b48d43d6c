import { useT } from '@/core/messages/useT';
import type { UserMessage } from '@/features/shared/editing/saveResult';
import { Note } from '@/ui/text/Note';

/** Explains why a record in a locked period can't be edited or deleted. */
export function LockedDayNote({ locked }: { readonly locked: UserMessage | null }) {
  const t = useT();
  return locked && <Note icon="lock">{t(locked.message, locked.values ?? {})}</Note>;
}
