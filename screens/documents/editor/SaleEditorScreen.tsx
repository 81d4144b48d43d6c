import { memo } from 'react';
import { type PlainMessageId, type T, useT } from '@/core/messages/useT';
import { paths } from '@/core/navigation/paths';
import type { EditorOptions, EditorTarget } from '@/features/documents/editor/editorTarget';
import { type DocumentEditor, useDocumentEditor } from '@/features/documents/editor/useDocumentEditor';
import { familyLabels } from '@/features/documents/labels';
import { linkDuringLabel } from '@/features/documents/links/linkAmounts';
import { docFamilyOf } from '@/features/shared/documents/docFamily';
import { useNavigate } from '@/features/shared/editing/useRoute';
import { Button } from '@/ui/controls/Button';
import { EmptyState } from '@/ui/lists/EmptyState';
import { EditorFrame } from '@/ui/page/EditorFrame';
import { Loading, NotAllowed, ReadFailed } from '@/ui/page/PageStates';
import { FirmChip } from '../../shared/firms/FirmChip';
import { HandScanner } from '../../shared/scanning/HandScanner';
import { StoredBill } from '../view/StoredBill';
import { DocumentForm } from './DocumentForm';
import { EditorFooter } from './EditorFooter';
import { LinkPaymentSheet } from './money/LinkPaymentSheet';
import { EditorQuestions } from './questions/EditorQuestions';
import { useSaveReport } from './useSaveReport';

export interface SaleEditorScreenProps extends Pick<EditorOptions, 'onClose' | 'onSaved'> {
  readonly target: EditorTarget;
}

function captionOf(
  { isNew, number, takesNumber, state, spec, ready, lockedDay }: DocumentEditor,
  t: T,
): string | undefined {
  if (!ready || lockedDay) return undefined;
  if (takesNumber) return number ? t('sales_nextNumber', { number }) : undefined;
  if (isNew) return undefined;
  // Adds the type of document, because the title is only the document's number: a bare "2" does not say what is being
  // edited.
  const kind = number && t(spec.titleId as PlainMessageId);
  return [kind, t('sales_editingRevision', { n: state.revision })].filter(Boolean).join(' · ');
}

/**
 * Returns what is shown instead of the form while there is nothing to edit or save, e.g. during loading. Returns null
 * if the form can be shown.
 */
function insteadOfForm(e: DocumentEditor, t: T) {
  const back = { label: t('back'), icon: 'arrow-left', onPress: e.requestClose } as const;
  if (e.loadError) return <ReadFailed error={e.loadError} retry={e.retry} />;
  if (e.notFound)
    return <EmptyState icon="receipt" title={t('sales_notFound')} body={t('sales_notFoundBody')} action={back} />;
  if (e.notEditable) return <EmptyState icon="lock" title={t('sales_err_notEditable')} action={back} />;
  if (e.ready && e.lockedDay && e.state.invoiceId) return <StoredBill id={e.state.invoiceId} />;
  if (!e.ready || (e.isNew && !e.numbering.settled)) {
    // On a computer, goods may be scanned as soon as the page opens. They are added once the form is loaded.
    const scanner = e.presentation === 'tab' && !e.expense.on ? e.handScanner : null;
    return (
      <HandScanner scanner={scanner}>
        <Loading />
      </HandScanner>
    );
  }
  if (e.cannotSave === 'err_noPermission') return <NotAllowed onBack={e.requestClose} />;
  return e.cannotSave && <EmptyState icon="ban" title={t(e.cannotSave)} action={back} />;
}

type HeaderActionsProps = Pick<DocumentEditor, 'firm' | 'setFirm'> & {
  readonly docType: string;
  readonly compact: boolean;
};

const HeaderActions = memo(function HeaderActions({ firm, setFirm, docType, compact }: HeaderActionsProps) {
  const t = useT();
  const navigate = useNavigate();
  const section = familyLabels(docFamilyOf(docType)).formSettingsSection;
  return (
    <>
      {firm.pickable && <FirmChip compact={compact} firmId={firm.id} onPick={setFirm} />}
      <Button
        variant="ghost"
        icon="settings"
        accessibilityLabel={t('sales_formSettings')}
        onPress={() => navigate(paths.settingsSection(section))}
      />
    </>
  );
});

/** The editor for all types of document, e.g. bills, orders, returns and expenses. */
export function SaleEditorScreen({ target, ...options }: SaleEditorScreenProps) {
  const t = useT();
  const e = useDocumentEditor(target, options);
  const { report, refusals } = useSaveReport('sales_saved', t(e.spec.titleId as PlainMessageId));
  const { docType } = e.state;
  const compact = e.presentation === 'page';
  const instead = insteadOfForm(e, t);
  return (
    <>
      <EditorFrame
        title={e.title}
        titleLines={1}
        subtitle={
          [captionOf(e, t), compact && e.firm.pickable && e.firm.current?.name].filter(Boolean).join(' · ') || undefined
        }
        onBack={e.requestClose}
        actions={!instead && <HeaderActions firm={e.firm} setFirm={e.setFirm} docType={docType} compact={compact} />}
        footer={!instead && <EditorFooter e={e} report={report} />}
        busy={e.saving}
        refusals={refusals}
      >
        {instead ?? <DocumentForm key={e.revision} e={e} />}
      </EditorFrame>
      <EditorQuestions e={e} report={report} />
      <LinkPaymentSheet lp={e.linkPayment} duringLabel={linkDuringLabel(docType, e.received.direction, t)} />
    </>
  );
}
