import { useCallback, useRef, useState } from 'react';
import { toUserError } from '@/core/api/userError';
import { useCompanyData } from '@/core/company/companyContext';
import { useFirms } from '@/core/company/firms';
import { usePermissions } from '@/core/company/permissions';
import { allReads } from '@/core/company/useRepoQuery';
import { refusalMessage } from '@/core/messages/refusals';
import { useT } from '@/core/messages/useT';
import { useLayoutClass } from '@/core/theme/accessors';
import type { ItemListRow } from '@/data/items/item';
import { RecordGoneError } from '@/data/store/liveRow';
import { Perm } from '@/domain/company/permissions';
import { type CustomValue, customKey } from '../../shared/customFields/customValues';
import { useSaleSettings } from '../../shared/documents/saleSettings';
import { afterCommit } from '../../shared/editing/afterCommit';
import { refusal, type SaveRefusal, type SaveResult, type UserMessage } from '../../shared/editing/saveResult';
import { showResult } from '../../shared/editing/useAction';
import { useEditorExit } from '../../shared/editing/useEditorExit';
import { useSave } from '../../shared/editing/useSave';
import { amountFieldText, amountOrZero } from '../../shared/values/parseAmount';
import { useItemImageDraft } from '../pictures/useItemImageDraft';
import { canCreateKind, type ItemKind } from '../sellKind';
import { useQtyFormat } from '../useQtyFormat';
import { changeItemForm, fieldsWithDependents, pricingFromMrp, withCategory } from './changeItemForm';
import { counterPrice, type PriceField } from './counterPrice';
import { type ItemForm, kindOfItem } from './itemForm';
import { withItemTax } from './itemTaxOptions';
import { costHints, isLockedAndUnchanged, movedSince, usualCost, withOpeningOf } from './openingStock';
import { recountOf, recountsPacks } from './recount';
import { type ItemFormTab, itemFormTabs, shownItemFields, tabOfErrors } from './shownItemFields';
import { useImmediateWrites } from './useImmediateWrites';
import { useItemChoices } from './useItemChoices';
import { useItemFieldTexts } from './useItemFieldTexts';
import { type ItemEditorTarget, useItemForm } from './useItemForm';
import { useOpeningTracking } from './useOpeningTracking';
import { useStoredItemForm } from './useStoredItemForm';
import type { ItemFormKey } from './validateItemForm';
import { writeItemForm } from './writeItemForm';

export const itemEditorShortcuts = ['record.save', 'record.saveAndNew'] as const;

interface Callbacks {
  readonly onClose: () => void;
  readonly onSaved?: (id: string, andNew: boolean) => void;
  /** Called with each code that is scanned into the form, whatever the form does with it. */
  readonly onScan?: (code: string) => void;
}

export type ItemEditor = ReturnType<typeof useItemEditor>;

/** The editor of a stored item or a new one. After a new item, "Save & new" starts a form for the next. */
export function useItemEditor(target: ItemEditorTarget, { onClose, onSaved, onScan }: Callbacks) {
  const t = useT();
  const data = useCompanyData();
  const { can } = usePermissions();
  const canWrite = can(Perm.itemsWrite);
  const company = useSaleSettings();
  const { settings, sellKind } = company;
  const { firms } = useFirms();
  const { read, ...choices } = useItemChoices();
  const { categories, customDefs, taxGroups, units } = choices;
  const stored = useStoredItemForm(target.id);
  const state = useItemForm(target, { stored: stored.form, company, units: choices.units, customDefs });
  const { form, check, update, changeControl } = state;

  const isNew = target.id === null;
  const [madeId, setMadeId] = useState<string | null>(null);
  /**
   * The form as it was last written to the item's row. After a save that failed halfway, the next save writes only the
   * differences.
   */
  const written = useRef<ItemForm | null>(null);
  const itemId = target.id ?? madeId;
  const pictures = useItemImageDraft(itemId);
  const isDirty = state.isDirty || pictures.dirty;
  const exit = useEditorExit(isDirty, onClose);
  const saving = useSave(target.id);
  const [saveError, setSaveError] = useState<UserMessage | null>(null);
  const [chosenTab, setTab] = useState<ItemFormTab>('pricing');

  const savedKind = stored.item && kindOfItem(stored.item);
  const cost = can(Perm.costView);
  const { wasRefused } = state;
  const customFields = customDefs.length > 0;
  const show = shownItemFields(form, { settings, sellKind, savedKind, cost, customFields, wasRefused });
  const { stockFields } = show;
  const isRegular = firms.some(({ gstRegistration }) => gstRegistration === 'regular');
  const chargesGst = show.taxGroup && isRegular;
  const hasNoRate = !form.taxGroupId && form.gstRate === '0';
  const tracking = useOpeningTracking({ itemId, item: stored.item, state, units, stockFields });
  const failed = Object.keys(check.errors) as ItemFormKey[];
  const visible = failed.filter(state.isJudged);
  const formTabs = itemFormTabs(show.stockSection, visible);

  const { saleFromMrp } = show;
  const set = useCallback(
    <Field extends keyof ItemForm>(field: Field, value: ItemForm[Field]) => {
      const allowsKind = (kind: ItemKind) => canCreateKind(sellKind, kind) || kind === savedKind;
      setSaveError(null);
      const change = (last: ItemForm) => {
        const unitCode = (unitId: string | null) => units.find(({ id }) => id === unitId)?.code ?? '';
        return changeItemForm(last, field, value, { saleFromMrp, allowsKind, unitCode });
      };
      if (fieldsWithDependents.some((name) => name === field)) changeControl(field, change);
      else if (saleFromMrp && pricingFromMrp.some((name) => name === field)) changeControl(pricingFromMrp, change);
      else update(change);
    },
    [update, changeControl, units, saleFromMrp, sellKind, savedKind],
  );
  const setCustom = useCallback(
    (id: string, value: CustomValue) => update((last) => ({ ...last, custom: { ...last.custom, [id]: value } })),
    [update],
  );
  const toggleCategory = (id: string, on: boolean) =>
    changeControl('categoryIds', (last) => withCategory(last, id, on));

  const immediateWrites = useImmediateWrites({
    canWrite,
    categories,
    onCode: (code) => set('sku', code),
    onCategory: (id) => toggleCategory(id, true),
  });

  /**
   * Takes a code that was scanned outside of the box "Item code". A code that the item has already stays: the scanned
   * one may belong to the next item.
   */
  function scan(scanned: string) {
    onScan?.(scanned);
    const code = form.sku.trim();
    if (code === '') {
      set('sku', scanned);
      state.leave('sku');
    } else if (code !== scanned) {
      showResult(t, { ok: false, message: 'items_codeStays', values: { code } });
    }
  }

  function refuse(error: UserMessage): SaveRefusal {
    setSaveError(error);
    return { ok: false, ...error };
  }

  async function write(): Promise<SaveResult> {
    if (!canWrite) return refusal('err_noPermission');
    if (stored.notFound) return refusal('items_notFound');
    if (!state.ready) return refusal('itemSaveFailed');
    const message = state.attempt();
    if (message) {
      setTab((tab) => tabOfErrors(failed) ?? tab);
      return refusal(message);
    }
    setSaveError(null);
    const { baseline } = state;
    const result = await writeItemForm(data, {
      id: itemId,
      form,
      written: written.current ?? (isNew ? null : baseline),
      baseline,
      defs: customDefs,
      shop: company,
      lockBefore: company.lockBefore,
      onStored(id) {
        setMadeId(id);
        written.current = form;
      },
      commitPictures: pictures.commit,
    });
    if (result.ending === 'code_taken') return refuse(result.refusal);
    if (result.ending === 'no_godown') {
      state.rebase(() => withOpeningOf(form, baseline));
      return refuse({ message: 'noBranchForStock' });
    }
    state.saved();
    return { ok: true, id: result.id };
  }

  function failedWrite(error: unknown) {
    const message = error instanceof RecordGoneError ? 'items_notFound' : refusalMessage(error);
    return refuse(message ? { message } : { message: 'itemSaveFailed', detail: toUserError(error).detail });
  }

  const save = () =>
    saving.run({
      write,
      failed: failedWrite,
      after: ({ id }) => afterCommit({ tell: () => onSaved?.(id, false), leave: () => exit.leave() }),
    });

  function startAnother(id: string) {
    setMadeId(null);
    written.current = null;
    pictures.reset();
    saving.startAnother();
    state.startAnother();
    setTab('pricing');
    onSaved?.(id, true);
  }
  // On a stored item, "Save & new" does the same as "Save". If the form were emptied, it would still belong to this
  // item, and the next save would overwrite the item.
  const saveAndNew = () =>
    isNew ? saving.run({ write, failed: failedWrite, after: ({ id }) => startAnother(id) }) : save();

  const fmtQty = useQtyFormat();
  // `units` lacks deleted units, but the item can still have one.
  const { code: unitCode = (form.unitId && stored.item?.unitCode) || '' } =
    units.find(({ id }) => id === form.unitId) ?? {};
  function openingAndSince(item: ItemListRow | null): string | null {
    const moved = item && movedSince(item);
    if (!moved || moved.isZero()) return null;
    return `${fmtQty(moved.plus(amountOrZero(form.openingQty)), item.unitDecimals)} ${unitCode}`.trim();
  }

  const isCodeError = saveError?.message === 'items_codeTaken' || saveError?.message === 'items_codeInactive';
  const name = form.name.trim();
  const newTitle = form.kind === 'service' ? 'items_newService' : 'items_newProduct';
  return {
    ...choices,
    ...useItemFieldTexts(form.kind),
    canWrite,
    ready: state.ready,
    notFound: stored.notFound,
    /**
     * Loading state and error of the item, its pictures and the lists that its form offers. The form does not wait for
     * the pictures.
     */
    read: allReads(stored, read, { ...pictures, isLoading: false }),
    isNew,
    target,
    title: isNew ? t(newTitle) : name || (stored.item?.name ?? ''),
    subtitle: isNew ? null : t('editItem'),
    revision: state.revision,
    values: form,
    /**
     * The stock that the item has once the typed opening quantity is saved, e.g. "7 PCS". Null if that equals the
     * opening quantity.
     */
    openingAndSince: openingAndSince(stored.item),
    /**
     * The cost per unit that the opening stock gets if none is entered. Empty if there is none, e.g. because the
     * opening stock is locked and keeps its cost.
     */
    usualCost: isLockedAndUnchanged(form, state.baseline, company.lockBefore)
      ? ''
      : amountFieldText(usualCost(form, company)),
    costHints: costHints(form, company, isNew && !target.comesWithBill),
    chargesGst,
    /** Whether the item would be billed without GST although nobody marked it as exempt. */
    lacksRate: chargesGst && hasNoRate,
    /** Whether the item has no GST, and the form has no field for it because "Item wise tax" is off. */
    lacksTaxField: isRegular && hasNoRate && !show.taxGroup && company.gst,
    set,
    /** The item's base unit, which the prices in the form are for. Empty for an item without a unit. */
    unitCode,
    recount: stockFields ? recountOf(stored.item, form, units) : null,
    recountsPacks: stockFields && recountsPacks(stored.item, form),
    /**
     * Keeps the stored unit and makes the newly chosen one the second unit, for users who only want to sell in that
     * unit as well.
     */
    keepUnit() {
      set('unitId', stored.item?.unitId ?? null);
      set('secondaryUnitId', form.unitId);
    },
    setCustom,
    touch: state.leave,
    scan,
    onScan,
    error: (field: ItemFormKey) => state.errorOf(field) ?? null,
    /** The error of the last save if another item has the code. Otherwise null. */
    codeError: isCodeError ? saveError : null,
    warning: (field: ItemFormKey) => (state.isJudged(field) && check.warnings[field]) || null,
    customError: (id: string) => state.errorOf(customKey(id)) ?? null,
    hasVisibleErrors: visible.length > 0 || isCodeError,
    show,
    formTabs,
    tab: formTabs.some(({ id }) => id === chosenTab) ? chosenTab : 'pricing',
    setTab,
    counterPrice: (field: PriceField) => counterPrice(form, field),
    selectTaxGroup(id: string | null) {
      const option = taxGroups.find((each) => each.id === id);
      update((last) => withItemTax(last, option));
    },
    ...immediateWrites,
    toggleCategory,
    tracking,
    pictures,
    isDirty,
    saving: saving.busy,
    saveError,
    refusals: saving.refusals,
    save,
    saveAndNew,
    requestClose: exit.back,
    confirm: {
      open: exit.asking,
      name: name || t('newItem'),
      cancel: exit.keepEditing,
      discard: () => exit.leave(),
      save() {
        exit.keepEditing();
        return save();
      },
    },
    presentation: useLayoutClass() === 'compact' ? 'page' : 'overlay',
    shortcutIds: itemEditorShortcuts,
  };
}
