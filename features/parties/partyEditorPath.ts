import { paths } from '@/core/navigation/paths';
import type { PartyEditorTarget } from './editor/partyEditorTabs';

/** The editor as a page of its own. Of a new party's start only the kind travels in the address. */
export function partyEditorPath({ id, kind }: PartyEditorTarget): string {
  if (id !== null) return `${paths.partyEdit(id)}?edit=1`;
  return kind ? `${paths.partyNew}?kind=${kind}` : paths.partyNew;
}
