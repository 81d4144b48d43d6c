import { useCallback, useEffect, useRef } from 'react';
import { todayIso } from '@/core/calendar/calendar';
import type { CustomFieldDef, Unit } from '@/data/items/masterRepository';
import { mostMinor } from '@/domain/money/mostMinor';
import { SettingsRegistry } from '@/domain/settings/settingsRegistry';
import type { CustomKey } from '../../shared/customFields/customValues';
import type { SaleSettings } from '../../shared/documents/saleSettings';
import { useOpeningLock } from '../../shared/editing/openingLock';
import { useForm } from '../../shared/editing/useForm';
import { qtyPlaces } from '../../shared/values/quantities';
import { type ItemKind, newItemKind } from '../sellKind';
import { withItemKind } from './changeItemForm';
import { blankItemForm, type ItemForm, keepsStock } from './itemForm';
import { changesLockedStock } from './openingStock';
import { validateItemForm } from './validateItemForm';

export interface ItemEditorTarget {
  /** Null for a new item. */
  readonly id: string | null;
  /** Kind of a new item. */
  readonly kind?: ItemKind;
  readonly name?: string;
  /**
   * True if the item is added from a document that brings it into stock, e.g. a purchase. The form then has no opening
   * stock, which would count these goods twice.
   */
  readonly comesWithBill?: boolean;
  /** Whether the editor opens at the opening stock. */
  readonly toOpening?: boolean;
}

const noStock = { minStock: '', openingQty: '', openingPrice: '' };

interface Sources {
  /** Null for a new item, and while a stored one is loading. */
  readonly stored: ItemForm | null;
  readonly company: Pick<SaleSettings, 'settings' | 'sellKind' | 'qtyDecimals'>;
  readonly units: readonly Unit[];
  readonly customDefs: readonly CustomFieldDef[];
}

/**
 * The state of the item form, with its errors. The default unit and kind of a new item can also be set after the form
 * has opened, since the company's settings may load later.
 */
export function useItemForm(target: ItemEditorTarget, { stored, company, units, customDefs }: Sources) {
  const { settings, sellKind, qtyDecimals } = company;
  const isNew = target.id === null;
  const defaultCode = SettingsRegistry.stringValue(settings, 'item.default_unit').trim().toUpperCase();
  const unitId = units.find(({ code }) => code === defaultCode)?.id ?? null;
  const blankOf = (kind: ItemKind = 'goods') =>
    blankItemForm({ kind: newItemKind(sellKind, kind), today: todayIso(), unitId });

  const openingLock = useOpeningLock();
  const checkOf = (form: ItemForm, filled: ItemForm) =>
    // The stock fields are hidden and not saved while no stock is kept: an error there could not be corrected.
    validateItemForm(keepsStock(form) ? form : { ...form, ...noStock }, customDefs, {
      stockLocked: changesLockedStock(form, filled, openingLock),
      filled,
      qtyDecimals: qtyPlaces(qtyDecimals, units.find((unit) => unit.id === form.unitId)?.decimals),
      maxPrice: mostMinor / 100,
    });

  const blank = { ...blankOf(target.kind), ...(target.name && { name: target.name }) };
  const state = useForm<ItemForm, CustomKey>({
    id: target.id ?? '',
    loaded: isNew ? blank : stored,
    blank,
    check: (form, filled) => checkOf(form, filled).errors,
  });
  const { form, isDirty, update, rebase } = state;
  const changeDefault = useCallback(
    (next: (form: ItemForm) => ItemForm) => {
      update(next);
      rebase(next);
    },
    [update, rebase],
  );

  const unitOffered = useRef(false);
  useEffect(() => {
    if (!isNew || !unitId || unitOffered.current) return;
    unitOffered.current = true;
    if (!isDirty) changeDefault((last) => ({ ...last, unitId: last.unitId ?? unitId }));
  }, [isNew, unitId, isDirty, changeDefault]);

  const allowedKind = isNew ? newItemKind(sellKind, form.kind) : form.kind;
  useEffect(() => {
    if (allowedKind !== form.kind) changeDefault((last) => withItemKind(last, allowedKind));
  }, [allowedKind, form.kind, changeDefault]);

  return { ...state, check: checkOf(form, state.baseline), startAnother: () => state.reset(blankOf(form.kind)) };
}
