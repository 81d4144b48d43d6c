import { useCallback, useEffect, useRef, useState } from 'react';
import { useT } from '@/core/messages/useT';
import { bringsGoods } from '@/domain/documents/docTypeSets';
import type { EditorLine } from '@/features/documents/editor/state/editorLine';
import type { DocumentEditor } from '@/features/documents/editor/useDocumentEditor';
import { ReadFailed } from '@/ui/page/PageStates';
import { Sheet } from '@/ui/sheets/Sheet';
import { Text } from '@/ui/text/Text';
import { AddItem } from '../../../shared/fields/AddOnTheWay';
import { AddNamed, NothingToPick } from '../../../shared/fields/NothingToPick';
import { useFirstRow } from '../../../shared/fields/PickRows';
import { ExpenseItemSheet } from '../../expenses/ExpenseItemSheet';
import { ExpenseItemRows, ItemRows, ItemSearchBox } from './ItemSearch';
import { LineFields } from './LineFields';
import { BillSoFar, LineFooter } from './LineSheetFooter';
import { ScanProblems } from './ScanProblems';
import type { Settling } from './settling';

export interface LineSheetProps {
  readonly e: DocumentEditor;
  readonly line: EditorLine;
  /** Whether this is the new line that is still being entered, rather than one that was already added. */
  readonly quick: boolean;
  /** The name that a new item starts with. Null unless the form for a new item is open. */
  readonly newItem: string | null;
  readonly addItem: (name: string | null) => void;
  readonly onClose: () => void;
}

/** Edits one line of the bill. Shows either the list of items or the fields of the line. */
export function LineSheet({ e, line, quick, newItem, addItem, onClose }: LineSheetProps) {
  const t = useT();
  const blank = quick && !e.quickIsLive;
  const [step, setStep] = useState<'picking' | 'picked' | 'fields'>(
    blank && e.show.itemsEnabled ? 'picking' : 'fields',
  );
  const [newExpenseItem, setNewExpenseItem] = useState<string | null>(null);
  const picked = useCallback(() => setStep('picked'), []);
  const [scannedBefore] = useState(e.scans.added);
  const [topItem, secondItem] = e.itemRows;
  const { first, toFirst } = useFirstRow(
    e.itemFetching,
    e.itemSearch.trim() !== '' && topItem && !secondItem && pickTopItem,
  );
  function pickTopItem() {
    if (topItem) e.pickItem(line.key, topItem);
    picked();
  }
  async function enter(typed: string) {
    if (!e.expense.on && (await e.pickByCode(line.key, typed))) picked();
    else toFirst();
  }

  const isAsking = e.batchSerial.batchDialog.open || e.batchSerial.serialDialog.open;
  const wasAsking = useRef(isAsking);
  useEffect(() => {
    // Confirming the batch or serial number sheet adds the new line to the bill, so this sheet can close.
    if (wasAsking.current && !isAsking && blank && step !== 'picking') onClose();
    wasAsking.current = isAsking;
  });

  const settling: Settling = useRef(new Set());
  const [refusals, setRefusals] = useState(0);
  const isSettled = () => [...settling.current].map((settle) => settle()).every(Boolean);
  const whenSettled = (then: () => void) => () => (isSettled() ? then() : setRefusals(refusals + 1));

  if (newItem !== null) {
    const pickNew = async (id: string) => (await e.pickNewItem(line.key, id)) && picked();
    const comesWithBill = bringsGoods(e.state.docType);
    return <AddItem name={newItem} comesWithBill={comesWithBill} onSaved={pickNew} onClose={() => addItem(null)} />;
  }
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
        {e.summary && e.scans.added > scannedBefore && (
          <Text variant="caption" accessibilityLiveRegion="polite">
            {t('sales_totalQty', { items: e.summary.items, qty: e.summary.totalQty })}
          </Text>
        )}
        <ScanProblems scans={e.scans} />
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

  const rowProps = { e, lineKey: line.key, first, onPicked: picked };
  const none = e.itemRows.length === 0 && !e.itemFetching;
  const adding = { kind: 'item', typed: e.itemSearch, onAdd: addItem } as const;
  const items = none ? (
    <NothingToPick {...adding} />
  ) : (
    <>
      <ItemRows {...rowProps} />
      <AddNamed names={e.itemRows.map(({ name }) => name)} {...adding} />
    </>
  );
  const rows = e.expense.on ? <ExpenseItemRows {...rowProps} onAdd={setNewExpenseItem} /> : items;
  return (
    <Sheet
      open
      title={t('sales_colItem')}
      top={<ItemSearchBox e={e} quick={quick} onEnter={enter} onCameraAdded={onClose} />}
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
