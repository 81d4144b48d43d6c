/*
 * Builds the item editor's route; `toOpening` counts only with an id, and `kind` only without one.
 */
import { paths } from '@/core/navigation/paths';
import type { ItemEditorTarget } from './editor/useItemForm';

export function itemEditorPath({ id, kind, toOpening }: ItemEditorTarget): string {
  if (id !== null) return `${paths.itemEdit(id)}?edit=1${toOpening ? '&to=opening' : ''}`;
  return kind === 'service' ? `${paths.itemNew}?kind=service` : paths.itemNew;
}
