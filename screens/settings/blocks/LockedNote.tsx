import { useT } from '@/core/messages/useT';
import { Note } from '@/ui/text/Note';

/** Tells a member why nothing below it can be changed. */
export function LockedNote() {
  return <Note icon="lock">{useT()('settings_noPermission')}</Note>;
}
