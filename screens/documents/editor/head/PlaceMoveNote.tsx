import { stateName } from '@/core/messages/gstNames';
import { useT } from '@/core/messages/useT';
import type { DocumentEditor } from '@/features/documents/editor/useDocumentEditor';
import { familyLabels } from '@/features/documents/labels';
import { docFamilyOf } from '@/features/shared/documents/docFamily';
import { Note } from '@/ui/text/Note';

/**
 * Tells that the place of supply has changed with the party's GSTIN, or why it has not. Shown below the party: the field
 * itself may be far down the form.
 */
export function PlaceMoveNote({ e: { placeMove, show, state } }: { readonly e: DocumentEditor }) {
  const t = useT();
  if (!placeMove || !show.gst) return null;
  const { from, to, stays } = placeMove;
  // The user has chosen the former state again.
  if (!stays && state.placeOfSupply !== to) return null;
  const states = { from: stateName(from, t) ?? from, to: stateName(to, t) ?? to };
  const field = t(familyLabels(docFamilyOf(state.docType)).place);
  return (
    <Note icon="info" tone="info">
      {t(stays ? 'sales_placeStays' : 'sales_placeMoved', { ...states, name: state.partyName, field })}
    </Note>
  );
}
