// Components that live in `ui/`, but that `screens/index.ts` has to export, too.
export { Segmented } from '@/ui/controls/Segmented';
export { Note } from '@/ui/text/Note';
