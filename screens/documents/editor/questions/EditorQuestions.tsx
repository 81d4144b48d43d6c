import type { DocumentEditor } from '@/features/documents/editor/useDocumentEditor';
import { UnsavedSheet } from '@/ui/sheets/UnsavedSheet';
import { OvertakenSheet } from '../../../shared/page/OvertakenSheet';
import { GapSheet } from '../../numbering/GapSheet';
import { StoredBill } from '../../view/StoredBill';
import type { ReportSave } from '../useSaveReport';
import { ClockSheet } from './ClockSheet';
import { ExpiredBatchSheet } from './ExpiredBatchSheet';
import { LowStockSheet } from './LowStockSheet';
import { PartialSheet } from './PartialSheet';
import { SameCodeSheet } from './SameCodeSheet';
import { SerialsSheet } from './SerialsSheet';
import { UnbilledScansSheet } from './UnbilledScansSheet';
import { UnpricedSheet } from './UnpricedSheet';

/** The editor's questions, e.g. those before a save and before the editor is closed. */
export function EditorQuestions({ e, report }: { readonly e: DocumentEditor; readonly report: ReportSave }) {
  const { confirm, numbering, batchSerial } = e;
  return (
    <>
      <UnsavedSheet
        open={confirm.open}
        name={confirm.name}
        onSave={e.canSave && !e.notEditable && !e.notFound ? () => report(confirm.save()) : undefined}
        onDiscard={confirm.discard}
        onKeepEditing={confirm.cancel}
      />
      <ClockSheet days={e.clockPrompt} onAnswer={(go) => report(e.answerClock(go))} />
      <UnbilledScansSheet items={e.scansPrompt?.items ?? null} onAnswer={(go) => report(e.answerScans(go))} />
      <UnpricedSheet
        items={e.unpricedPrompt?.items ?? null}
        onAnswer={(go, stop) => report(e.answerUnpriced(go, stop))}
      />
      <ExpiredBatchSheet
        items={batchSerial.expiredPrompt?.items ?? null}
        onAnswer={(go, stop) => report(batchSerial.answerExpired(go, stop))}
      />
      <SerialsSheet
        items={e.serialsPrompt?.items ?? null}
        isSupplierReturn={e.state.docType === 'debit_note'}
        onAnswer={(go) => report(e.answerSerials(go))}
      />
      <LowStockSheet
        items={e.lowStockPrompt?.items ?? null}
        onAnswer={(go, stop) => report(e.answerLowStock(go, stop))}
      />
      <PartialSheet
        open={e.partialPrompt}
        onKeep={() => report(e.answerPartial(true))}
        onNormal={() => report(e.answerPartial(false))}
        onClose={e.dismissPartial}
      />
      <SameCodeSheet question={e.sameCode} />
      <GapSheet gap={numbering.gap} onAnswer={(go) => report(numbering.answerGap(go))} />
      <OvertakenSheet overtaken={e.overtaken}>
        <StoredBill id={`${e.state.invoiceId}`} />
      </OvertakenSheet>
    </>
  );
}
