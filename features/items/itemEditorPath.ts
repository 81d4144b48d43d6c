import { paths } from '@/core/navigation/paths';
import type { ItemEditorTarget } from './editor/useItemForm';

export function itemEditorPath({ id, kind }: ItemEditorTarget): string {
  if (id !== null) return `${paths.itemEdit(id)}?edit=1`;
  return kind === 'service' ? `${paths.itemNew}?kind=service` : paths.itemNew;
}
