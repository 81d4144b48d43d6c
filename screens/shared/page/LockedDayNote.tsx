import { useT } from '@/core/messages/useT';
import type { Told } from '@/features/shared/editing/saveResult';
import { Note } from '@/ui/text/Note';

/** Stands where a record of a locked month offers neither edit nor delete. */
export function LockedDayNote({ locked }: { readonly locked: Told | null }) {
  const t = useT();
  return locked && <Note icon="lock">{t(locked.message, locked.values ?? {})}</Note>;
}
