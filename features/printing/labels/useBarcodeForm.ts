import { useEffect, useMemo, useRef, useState } from 'react';
import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import { refusedAction, toUserError, type UserError } from '@/core/api/userError';
import { useCompanyData } from '@/core/company/companyContext';
import { useCan } from '@/core/company/permissions';
import { Perm } from '@/domain/company/permissions';
import type { BatchSerialSettings } from '../../stock/tracking/trackingSettings';
import { useDeviceRecord } from '../printer/deviceRecord';
import type { BarcodeField, BarcodeFieldContext } from './barcodeFields';
import {
  type BarcodeFormAction,
  barcodeLastLinesOf,
  blankBarcodeForm,
  parseBarcodeLastLines,
  pickForField,
  reduceBarcodeForm,
} from './barcodeForm';
import { assignBarcodeCode, type BarcodeItem } from './barcodeItem';
import { addBarcodeRow, type BarcodeFormError, type BarcodeRow } from './barcodeRows';
import { lastLinesRecord } from './lastLines';
import { useBarcodePicks } from './useBarcodePicks';

type Assigned = { readonly ok: true; readonly code: string } | { readonly ok: false; readonly error: UserError };

/** The form for the label of one item. `add` checks the label, hands it to `onRow` and clears the form. */
export function useBarcodeForm(
  context: BarcodeFieldContext,
  cfg: BatchSerialSettings,
  onRow: (row: BarcodeRow) => void,
) {
  const { companyId, repos } = useCompanyData();
  const mayWrite = useCan(Perm.itemsWrite);
  // The form is kept in a store, so that code that runs after an `await` reads the current form and not an old one.
  const [store] = useState(() => createStore(() => blankBarcodeForm()));
  const stored = useStore(store);
  const form = useMemo(() => reduceBarcodeForm(stored, { type: 'fields' }, context), [stored, context]);
  const reduce = (action: BarcodeFormAction) => store.setState((before) => reduceBarcodeForm(before, action, context));
  const { askAgain, ...picks } = useBarcodePicks(form, cfg, reduce);
  const [errors, setErrors] = useState<readonly BarcodeFormError[]>([]);
  const storedLines = useDeviceRecord(lastLinesRecord);
  const lastLines = useMemo(() => parseBarcodeLastLines(storedLines.value[companyId]), [storedLines.value, companyId]);
  const [assigning, setAssigning] = useState(false);
  const assignments = useRef(new Map<string, Promise<Assigned>>());
  const rowCount = useRef(0);

  useEffect(() => {
    if (!store.getState().item) store.setState(blankBarcodeForm(lastLines));
  }, [store, lastLines]);

  async function assignTo(itemId: string): Promise<Assigned> {
    setAssigning(true);
    try {
      const code = await assignBarcodeCode(repos.items, companyId, itemId);
      // If another item was picked meanwhile, its label must not get this code.
      if (store.getState().item?.id === itemId) {
        reduce({ type: 'code', code, lock: true });
        setErrors((before) => before.filter(({ field }) => field !== 'code'));
      }
      return { ok: true, code };
    } catch (error) {
      return { ok: false, error: toUserError(error) };
    } finally {
      assignments.current.delete(itemId);
      setAssigning(assignments.current.size > 0);
    }
  }

  async function assignCode(): Promise<Assigned> {
    const { item, codeLocked } = store.getState();
    if (!item || codeLocked || !mayWrite) return refusedAction('barcode_errItem');
    // A second tap waits for the result of the first. Otherwise the item would get two codes.
    const assigned = assignments.current.get(item.id) ?? assignTo(item.id);
    assignments.current.set(item.id, assigned);
    return assigned;
  }

  function add() {
    const currentForm = reduceBarcodeForm(store.getState(), { type: 'fields' }, context);
    rowCount.current += 1;
    const added = addBarcodeRow(currentForm, `row-${rowCount.current}`);
    if ('errors' in added) {
      setErrors(added.errors);
      return { ok: false, errors: added.errors } as const;
    }
    setErrors([]);
    onRow(added.row);
    // If the fields cannot be remembered, the label is added all the same.
    storedLines.update({ [companyId]: barcodeLastLinesOf(currentForm) }).catch(() => {});
    reduce({ type: 'clear' });
    return { ok: true, message: 'barcode_added' } as const;
  }

  return {
    ...picks,
    form,
    errors,
    lastLines,
    assigning,
    canAssignCode: mayWrite && form.item !== null && !form.codeLocked,
    assignCode,
    add,
    pickItem(item: BarcodeItem) {
      setErrors([]);
      askAgain();
      reduce({ type: 'pickItem', item });
    },
    chooseField(slot: number, field: BarcodeField | null) {
      if (pickForField(form, field)) askAgain();
      reduce({ type: 'field', slot, field });
    },
    setLabels: (labels: string) => reduce({ type: 'labels', labels }),
    setSlotText: (slot: number, text: string) => reduce({ type: 'text', slot, text }),
  };
}
