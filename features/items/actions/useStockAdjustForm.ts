import { useState } from 'react';
import { toUserError } from '@/core/api/userError';
import { todayIso } from '@/core/calendar/calendar';
import { useCompanyData } from '@/core/company/companyContext';
import { usePermissions } from '@/core/company/permissions';
import { useRecordQuery, useRepoQuery } from '@/core/company/useRepoQuery';
import { refusalMessage } from '@/core/messages/refusals';
import type { PlainMessageId } from '@/core/messages/useT';
import type { Item } from '@/data/items/item';
import { MasterRepository } from '@/data/items/masterRepository';
import { branchStockQuery, mapBranchStock } from '@/data/stock/godownStock';
import { ItemCost } from '@/data/stock/itemCost';
import { Perm } from '@/domain/company/permissions';
import { UnitConversion } from '@/domain/items/unitConversion';
import { StockEntryKind } from '@/domain/ledger/stockEntry';
import { type Decimal, sum, toDecimal } from '@/domain/money/decimal';
import { Rounding } from '@/domain/money/rounding';
import { Fifo } from '@/domain/stock/fifo';
import { useSaleSettings } from '../../shared/documents/saleSettings';
import { useOpeningLock } from '../../shared/editing/openingLock';
import { type SaveRefusal, type SaveResult, silentRefusal } from '../../shared/editing/saveResult';
import { useSave } from '../../shared/editing/useSave';
import { amountFieldText, readAmount } from '../../shared/values/parseAmount';
import { qtyPlaces } from '../../shared/values/quantities';
import { useBranches } from '../../stock/godowns/useBranches';
import type { TrackDialogRequest } from '../../stock/tracking/trackDialog';
import { trackingOf } from '../../stock/tracking/trackingSettings';
import { useBatchDialog } from '../../stock/tracking/useBatchDialog';
import { useBatchSerialSettings } from '../../stock/tracking/useBatchSerialSettings';
import { useSerialDialog } from '../../stock/tracking/useSerialDialog';
import {
  adjustmentErrors,
  adjustmentToWrite,
  adjustmentUnits,
  blankAdjustment,
  changeAdjustment,
  type StockAdjustment,
  type StockAdjustValues,
  signedDelta,
} from './stockAdjustment';

const noErrors = { deltaError: null, costError: null, dateError: null };

export type StockAdjustForm = ReturnType<typeof useStockAdjustForm>;

/** The form that adds or removes stock of one item in a godown, and posts the stock's value to the ledger. */
export function useStockAdjustForm() {
  const { orgId, companyId, repos } = useCompanyData();
  const { can } = usePermissions();
  const shop = useSaleSettings();
  const { godowns, qtyDecimals } = shop;
  const cfg = useBatchSerialSettings();
  const { all: branches, error: godownsUnread } = useBranches();
  const [item, setItem] = useState<Item | null>(null);
  const [adjustment, setAdjustment] = useState(() => blankAdjustment(null, todayIso()));
  const [failed, setFailed] = useState<PlainMessageId | null>(null);
  const saving = useSave(null);
  const units = useRepoQuery(item ? MasterRepository.unitsQuery(companyId) : null, MasterRepository.mapUnits);
  const [request, setRequest] = useState<TrackDialogRequest | null>(null);

  const { picked, selected } = adjustment;
  const values = { ...adjustment.values, branchId: adjustment.values.branchId || (branches[0]?.id ?? '') };
  const tracking = item ? trackingOf(item, cfg) : 'none';
  const unitOptions = adjustmentUnits(item, units.data, tracking === 'none');
  const unit = unitOptions.find(({ factor }) => factor === values.factor);
  // Until the units are loaded, as many decimals are accepted as any unit allows. Otherwise 0.125 kg would be refused.
  const places = qtyPlaces(qtyDecimals, units.isLoading ? Number.POSITIVE_INFINITY : unit?.decimals);
  const itemFactor = item?.conversionFactor?.toFixed() ?? null;
  const lockBefore = useOpeningLock();
  const errors = adjustmentErrors({ values, picked, selected }, { itemFactor, qtyDecimals: places, lockBefore });
  const delta = signedDelta(values);
  const showBranch = godowns && branches.length > 1;
  const withUnit = (qty: Decimal) => `${qty.toFixed()} ${unit?.code ?? ''}`.trim();

  const stockByGodown = useRecordQuery(item ? branchStockQuery(companyId, item.id) : null, mapBranchStock);
  function stockAfter(): string | null {
    if (stockByGodown.isLoading || stockByGodown.error) return null;
    const shownStock = stockByGodown.data.filter(({ branchId }) => !showBranch || branchId === values.branchId);
    const before = UnitConversion.toSecondary(sum(shownStock.map(({ qty }) => qty)), toDecimal(values.factor));
    return withUnit(UnitConversion.roundQuantity(before.plus(delta), places));
  }

  const showCost = can(Perm.costView);
  const unpriced = showCost && !values.reduce && values.cost.trim() === '' ? item : null;
  const costs = useRecordQuery(unpriced && ItemCost.query(companyId, unpriced.id), ItemCost.map).data;
  const lastCost = Fifo.lastCost(costs.events, values.date, costs.fallback).div(values.factor);

  const onCancel = () => setRequest(null);
  function applyChoice(chosen: Partial<StockAdjustment>, qty: string) {
    setAdjustment((last) => ({ ...last, ...chosen, values: { ...last.values, delta: qty === '0' ? '' : qty } }));
    setRequest(null);
  }
  const batchDialog = useBatchDialog(tracking === 'batch' ? request : null, {
    onSave: (picks, total) => applyChoice({ picked: picks }, total),
    onCancel,
  });
  const serialDialog = useSerialDialog(tracking === 'serial' ? request : null, {
    onSave: (serialNos, qty) => applyChoice({ selected: serialNos }, qty),
    onCancel,
  });

  function openDialog() {
    if (!item) return;
    const kind = values.reduce ? StockEntryKind.adjustOut : StockEntryKind.adjustIn;
    const place = { day: values.date, godownId: values.branchId };
    const entry = { itemId: item.id, itemName: item.name, unit: unit?.code, kind, ...place };
    if (tracking === 'batch') setRequest({ ...entry, picked });
    if (tracking === 'serial') {
      const qty = readAmount(adjustment.typed)?.toFixed() ?? '0';
      setRequest({ ...entry, qty, itemFactor, selected });
    }
  }

  function refuse(message: PlainMessageId | null): SaveRefusal {
    setFailed(message);
    return silentRefusal;
  }

  /** Writes nothing if `savedId` is set: a second tap must not post the adjustment again. */
  async function write(savedId: string | null): Promise<SaveResult> {
    if (!item || savedId !== null) return silentRefusal;
    if (!can(Perm.stockAdjust)) return refuse('err_noPermission');
    if (Object.values(errors).some(Boolean)) return refuse(failed);
    if (!values.branchId) return refuse(godownsUnread ? 'err_unknown' : 'noBranchForStock');
    const place = { orgId, companyId, branchId: values.branchId, itemId: item.id };
    await repos.stock.adjustStock({ ...place, ...adjustmentToWrite(adjustment, tracking, new Date()) });
    return { ok: true, id: item.id };
  }

  function failedWrite(error: unknown): SaveRefusal {
    console.warn('adjust stock', toUserError(error).detail);
    return refuse(refusalMessage(error) ?? 'err_unknown');
  }

  async function submit(): Promise<boolean> {
    const result = await saving.run({ write, failed: failedWrite, after: () => setItem(null) });
    return result.ok;
  }

  return {
    open: item !== null,
    item,
    values,
    set: <Field extends keyof StockAdjustValues>(field: Field, value: StockAdjustValues[Field]) =>
      setAdjustment((last) => changeAdjustment(last, field, value, tracking)),
    /** The units that the quantity can be typed in, the base unit first. */
    units: unitOptions,
    unitCode: unit?.code ?? '',
    preview: delta.isZero() ? null : `${delta.gt(0) ? '+' : '−'}${withUnit(delta.abs())}`,
    /** The stock after the adjustment as typed so far. Null while the stock is not loaded. */
    stockAfter: stockAfter(),
    increase: delta.gt(0),
    ...(saving.refusals > 0 ? errors : noErrors),
    refusals: saving.refusals,
    failed,
    busy: saving.busy,
    branches,
    showBranch,
    /** Whether the cost field is shown. If not, the adjustment uses the item's purchase price, if it has one. */
    showCost,
    /**
     * The cost per unit that added stock gets if the user enters none: usually the cost of the goods that came in last.
     * Empty if no cost is known or needed.
     */
    lastCost: amountFieldText(Rounding.round(lastCost, Rounding.line)),
    openFor(next: Item) {
      saving.startAnother();
      setItem(next);
      setAdjustment(blankAdjustment(next, todayIso(), shop));
      setRequest(null);
      setFailed(null);
    },
    close() {
      // The sheet stays open while a save runs, so that it can show an error.
      if (!saving.busy) setItem(null);
    },
    submit,
    tracking,
    qtyReadOnly: tracking === 'batch',
    batches: picked,
    serialNos: selected,
    openDialog,
    batchDialog,
    serialDialog,
  };
}
