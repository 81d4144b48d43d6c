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
import { BillSoFar, LineFooter, type LineFooterProps } from './LineSheetFooter';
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
  readonly onRemove: LineFooterProps['onRemove'];
  readonly onClose: () => void;
}

/** Whether a typed text looks like a code, e.g. one from a scanner that types as slowly as a person. */
const isCode = (text: string) => /^\S*\d\S*$/.test(text.trim());

/** Edits one line of the bill. Shows either the list of items or the fields of the line. */
export function LineSheet({ e, line, quick, newItem, addItem, onRemove, onClose }: LineSheetProps) {
  const t = useT();
  const blank = quick && !e.quickIsLive;
  const [step, setStep] = useState<'picking' | 'picked' | 'listClosed' | 'fields'>(
    blank && e.show.itemsEnabled ? 'picking' : 'fields',
  );
  const [newExpenseItem, setNewExpenseItem] = useState<string | null>(null);
  const picked = useCallback(() => setStep('picked'), []);
  const [scannedBefore] = useState(e.scans.added);
  const [topItem, secondItem] = e.itemRows;
  const scansDirectly = quick && e.show.directBarcodeScan;
  const { first, toFirst } = useFirstRow(
    e.itemFetching,
    e.itemSearch.trim() !== '' && topItem && !secondItem && pickTopItem,
    scansDirectly ? keepSearch : undefined,
  );
  function pickTopItem() {
    if (topItem) e.pickItem(line.key, topItem);
    picked();
  }
  /** Leaves the search as it is. A code without an item is listed, as if a hand scanner had sent it. */
  function keepSearch() {
    if (!topItem && isCode(e.itemSearch)) void e.scanBarcode(e.itemSearch);
  }
  const search = useRef('');
  search.current = e.itemSearch;
  async function addDirectly(typed: string) {
    const isAdded = (await e.scanTyped(typed)) !== 'not_found';
    // The next text may have been typed meanwhile.
    if (search.current !== typed) return;
    if (isAdded) e.setItemSearch('');
    else toFirst();
  }
  async function enter(typed: string) {
    if (scansDirectly) return addDirectly(typed);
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
  const isSettled = () =>
    [...settling.current, () => e.acceptsNumbers(line.key)].map((settle) => settle()).every(Boolean);
  const whenSettled = (then: () => void) => () => (isSettled() ? then() : setRefusals(refusals + 1));

  if (newItem !== null) {
    const pickNew = async (id: string) => (await e.pickNewItem(line.key, id)) && picked();
    const comesWithBill = bringsGoods(e.state.docType);
    return (
      <AddItem
        name={newItem}
        comesWithBill={comesWithBill}
        onSaved={pickNew}
        onScan={e.noteCodeInText}
        onClose={() => addItem(null)}
      />
    );
  }
  if (step !== 'picking') {
    const next = () => setStep(e.show.itemsEnabled ? 'picking' : 'fields');
    return (
      <Sheet
        open
        title={line.name || t('sales_colItem')}
        footer={<LineFooter {...{ e, line, quick, onRemove, onClose, whenSettled }} onNext={next} />}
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
          listClosed={step === 'listClosed'}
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
      onClose={blank ? onClose : () => setStep('listClosed')}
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
