import { paths } from '@/core/navigation/paths';
import type { PartyEditorTarget } from './editor/partyEditorTabs';

/** The path of the editor's own page, with the kind and name that a new party starts with. */
export function partyEditorPath({ id, kind, name }: PartyEditorTarget): string {
  if (id !== null) return `${paths.partyEdit(id)}?edit=1`;
  const start = [kind && `kind=${kind}`, name && `name=${encodeURIComponent(name)}`].filter(Boolean).join('&');
  return start ? `${paths.partyNew}?${start}` : paths.partyNew;
}
