import type { PartyKind } from '@/domain/parties/partyValidation';
import { editorTabsOf, useAppEditorTabs, useTabOpener } from '../../shared/editorTabs/appEditorTabs';

/** The party that an editor is opened for. */
export type PartyEditorTarget = {
  /** Null for a new party, which can start with a kind and a name. */
  readonly id: string | null;
  readonly kind?: PartyKind;
  readonly name?: string;
};

export const partyEditorShortcuts = ['record.save', 'record.saveAndNew'] as const;

export const partyEditorTabs = editorTabsOf('party');
export const usePartyEditorTabs = useAppEditorTabs;

const openNewParty = (limit: number, _modes: unknown, kind?: PartyKind) =>
  partyEditorTabs.open({ id: null, ...(kind && { kind }) }, limit);

export const useOpenNewPartyTab = () => useTabOpener(openNewParty);
