import { useT } from '@/core/messages/useT';
import type { Told } from '@/features/shared/editing/saveResult';
import { Note } from '@/ui/text/Note';

/** Explains why a record in a locked period can't be edited or deleted. */
export function LockedDayNote({ locked }: { readonly locked: Told | null }) {
  const t = useT();
  return locked && <Note icon="lock">{t(locked.message, locked.values ?? {})}</Note>;
}
