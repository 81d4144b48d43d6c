// Re-exports components of `ui/`, so that `screens/index.ts` has them, too. `npm run faces` writes that file, and lists
// only what this folder exports.
export { Segmented } from '@/ui/controls/Segmented';
export { Note } from '@/ui/text/Note';
