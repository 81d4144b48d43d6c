// Names that `ui/` defines, but that are also promised as exports of `screens/index.ts`.
export { Segmented } from '@/ui/controls/Segmented';
export { Note } from '@/ui/text/Note';
