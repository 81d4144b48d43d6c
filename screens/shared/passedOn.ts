// Re-exports components of `ui/`, so that `screens/index.ts` has them, too. `npm run faces` writes that file, and lists
// only what the files in `screens/` export.
export { Segmented } from '@/ui/controls/Segmented';
export { Note } from '@/ui/text/Note';
