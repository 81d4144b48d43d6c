import { useT } from '@/core/messages/useT';
import { Note } from '@/ui/text/Note';

/** Tells users without the permission why they can't change the settings below. */
export function LockedNote() {
  return <Note icon="lock">{useT()('settings_noPermission')}</Note>;
}
