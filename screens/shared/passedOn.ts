// Names that belong to the face of this floor although the kit defines them.
export { Segmented } from '@/ui/controls/Segmented';
export { Note } from '@/ui/text/Note';
