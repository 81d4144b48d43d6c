import { useCallback, useEffect, useRef, useState } from 'react';
import { useT } from '@/core/messages/useT';

import type { EditorLine } from '@/features/documents/editor/state/editorLine';
import type { DocumentEditor } from '@/features/documents/editor/useDocumentEditor';
import { ReadFailed } from '@/ui/page/PageStates';
import { Sheet } from '@/ui/sheets/Sheet';
import { NothingToPick } from '../../../shared/fields/NothingToPick';
import { useFirstRow } from '../../../shared/fields/PickRows';
import { ExpenseItemSheet } from '../../expenses/ExpenseItemSheet';
import { ExpenseItemRows, ItemRows, ItemSearchBox } from './ItemSearch';
import { LineFields } from './LineFields';
import { BillSoFar, LineFooter } from './LineSheetFooter';
import { nothingTyped } from './LineTrackingFields';

export interface LineSheetProps {
  readonly e: DocumentEditor;
  readonly line: EditorLine;
  /** The line is a new one that has not joined the bill yet. */
  readonly quick: boolean;
  readonly onClose: () => void;
}

/**
 * One line of the bill, and the list from which its item is picked. They take turns in one sheet, so that nothing slides
 * in or out between one item and the next.
 */
export function LineSheet({ e, line, quick, onClose }: LineSheetProps) {
  const t = useT();
  const blank = quick && !e.quickIsLive;
  const [step, setStep] = useState<'picking' | 'picked' | 'fields'>(
    blank && e.show.itemsEnabled ? 'picking' : 'fields',
  );
  const [newExpenseItem, setNewExpenseItem] = useState<string | null>(null);
  const picked = useCallback(() => setStep('picked'), []);
  const { first, toFirst } = useFirstRow(e.itemFetching);

  const asking = e.batchSerial.batchDialog.open || e.batchSerial.serialDialog.open;
  const asked = useRef(asking);
  useEffect(() => {
    // The answer of a batch or serial dialog puts the line on the bill by itself.
    if (asked.current && !asking && blank && step !== 'picking') onClose();
    asked.current = asking;
  });

  const settling = useRef(nothingTyped);
  const [refusals, setRefusals] = useState(0);
  const whenSettled = (then: () => void) => () => (settling.current() ? then() : setRefusals(refusals + 1));

  if (step !== 'picking') {
    const next = () => setStep(e.show.itemsEnabled ? 'picking' : 'fields');
    return (
      <Sheet
        open
        title={line.name || t('sales_colItem')}
        footer={
          <LineFooter e={e} line={line} quick={quick} onNext={next} onClose={onClose} whenSettled={whenSettled} />
        }
        onClose={whenSettled(onClose)}
        refusals={refusals}
      >
        <LineFields
          key={line.key}
          e={e}
          line={line}
          picked={step === 'picked'}
          onPickItem={whenSettled(() => setStep('picking'))}
          settling={settling}
        />
      </Sheet>
    );
  }

  const found = { e, lineKey: line.key, first, onPicked: picked };
  const none = e.itemRows.length === 0 && !e.itemFetching;
  const items = none ? <NothingToPick kind="item" typed={e.itemSearch} onLeave={onClose} /> : <ItemRows {...found} />;
  const rows = e.expense.on ? <ExpenseItemRows {...found} onAdd={setNewExpenseItem} /> : items;
  return (
    <Sheet
      open
      title={t('sales_colItem')}
      top={<ItemSearchBox e={e} quick={quick} onEnter={toFirst} onCameraAdded={onClose} />}
      footer={blank && e.summary !== null && e.summary.items > 0 && <BillSoFar summary={e.summary} onDone={onClose} />}
      onClose={blank ? onClose : () => setStep('fields')}
    >
      {e.itemError ? <ReadFailed error={e.itemError} retry={e.retryItems} /> : rows}
      <ExpenseItemSheet
        target={newExpenseItem === null ? null : { id: null, name: newExpenseItem }}
        onSaved={(item) => {
          e.expenseItems.pick(line.key, item);
          picked();
        }}
        onClose={() => setNewExpenseItem(null)}
      />
    </Sheet>
  );
}
