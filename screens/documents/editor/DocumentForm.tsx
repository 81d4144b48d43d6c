import { useEffect } from 'react';
import { useT } from '@/core/messages/useT';
import { useDocumentEditorSections } from '@/core/products/contributions';
import type { DocType } from '@/domain/documents/documentTypes';
import type { DocumentEditor } from '@/features/documents/editor/useDocumentEditor';
import { useBeginAtTop } from '@/ui/page/keepInView';
import { snackbar } from '@/ui/sheets/snackbar';
import { Note } from '@/ui/text/Note';
import { ErrorText } from '../../shared/fields/ErrorText';
import { HandScanner } from '../../shared/scanning/HandScanner';
import { NumberNoticeNote } from '../numbering/NumberNoticeNote';
import { DateSection } from './head/DateSection';
import { KindSection } from './head/KindSection';
import { PartySection } from './head/PartySection';
import { ItemsSection } from './lines/ItemsSection';
import { LoyaltyPoints } from './money/LoyaltyPoints';
import { ReceivedSection } from './money/ReceivedSection';
import { MoreFields } from './more/MoreFields';

function ProductSections({ docType }: { readonly docType: DocType }) {
  return useDocumentEditorSections(docType).map(({ id, native: Section }) => <Section key={id} docType={docType} />);
}

/** The form for all types of document. Typing renders it again, so most parts of its sections are memoized. */
export function DocumentForm({ e }: { readonly e: DocumentEditor }) {
  const t = useT();
  const { state, summary, saveError } = e;
  // After "Save & new", the next document begins at the top of the form.
  useBeginAtTop();
  // On unmount, hides a snackbar that has a button, e.g. to restore a removed line: there is no form left to restore it
  // to.
  useEffect(
    () => () => {
      if (snackbar.current()?.action) snackbar.hide();
    },
    [],
  );
  const points = e.show.loyalty && state.partyId !== null && summary?.pointsEarned;
  return (
    <>
      <NumberNoticeNote notice={e.numbering.notice} />
      <KindSection e={e} />
      <PartySection e={e} />
      <ItemsSection e={e} />
      <HandScanner scanner={e.expense.on ? null : e.handScanner} onCodeInText={e.noteCodeInText}>
        <DateSection e={e} />
        {e.loyalty.show && <LoyaltyPoints loyalty={e.loyalty} />}
        {e.received.show && <ReceivedSection e={e} />}
        <MoreFields e={e} />
      </HandScanner>
      <ProductSections docType={state.docType} />
      {points && (
        <Note icon="gift" tone="success">
          {`${t(e.loyalty.returned ? 'ret_pointReverted' : 'sales_pointsEarned')}: ${points}`}
        </Note>
      )}
      {saveError && (
        <ErrorText>
          {[t(saveError.message, saveError.values ?? {}), saveError.detail].filter(Boolean).join(' — ')}
        </ErrorText>
      )}
    </>
  );
}
