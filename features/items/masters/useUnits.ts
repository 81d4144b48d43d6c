/*
 * Gives a screen the company's units with their item counts and conversions, and guards each write
 * to them. Validation runs against the full unit list and not the searched one, so a duplicate
 * code that the search hides is still found. A write first looks for a lock, then, if there is a
 * draft, for a field error, and returns a refusal before it changes anything.
 */
import { useCompanyData } from '@/core/company/companyContext';
import { useCan } from '@/core/company/permissions';
import { allReads, useRepoQuery } from '@/core/company/useRepoQuery';
import { changedColumns } from '@/core/forms/changedColumns';
import { unitWords } from '@/core/messages/gstNames';
import { itemCountsQuery, mapCounts } from '@/data/items/itemCounts';
import { MasterRepository, type Unit } from '@/data/items/masterRepository';
import { UnitConversionRepository } from '@/data/items/unitConversionRepository';
import { readQuery } from '@/data/store/readQuery';
import { Perm } from '@/domain/company/permissions';
import { finds } from '@/domain/shared/finds';
import { refusal } from '../../shared/editing/saveResult';
import { type MasterResult, removeMaster } from './masterResult';
import { type UnitDraft, unitCodeOf, unitDecimalOptions, validateUnit } from './validateUnit';

export type { Unit };

/**
 * The stored unit and the draft both pass through this before they are compared, so typing " pcs "
 * for a stored "PCS" is no change of the code.
 */
const unitColumns = ({ code, name, decimals }: UnitDraft) => ({ code: unitCodeOf(code), name: name.trim(), decimals });

/** The units of measure: the fixed ones of GST, and the shop's own. */
export function useUnits(search = '') {
  const { db, orgId, companyId, repos } = useCompanyData();
  const canWrite = useCan(Perm.itemsWrite);
  const all = useRepoQuery(MasterRepository.unitsQuery(companyId), MasterRepository.mapUnits);
  // Kept in a variable because `remove` runs the same query again at the moment of deletion.
  const countsQuery = itemCountsQuery(companyId, 'unit_id');
  const counts = useRepoQuery(countsQuery, mapCounts);
  const conversions = useRepoQuery(UnitConversionRepository.listQuery(companyId), UnitConversionRepository.map);

  const validate = (draft: UnitDraft, id?: string) => validateUnit(draft, all.data, id);
  // The first error in the order code, name, decimals. It is undefined for a valid draft, because
  // `validateUnit` leaves out fields without an error.
  const problemOf = (draft: UnitDraft, id?: string) => Object.values(validate(draft, id))[0];
  // A missing permission is reported before the system lock. Without a unit, as in `create`, only
  // the permission counts.
  const lockOf = (unit?: Unit) => (!canWrite ? 'err_noPermission' : unit?.isSystem ? 'items_unitSystem' : null);

  async function create(draft: UnitDraft): Promise<MasterResult> {
    const problem = lockOf() ?? problemOf(draft);
    if (problem) return refusal(problem);
    return { ok: true, id: await repos.masters.createUnit({ orgId, companyId, ...draft }) };
  }

  /** `unit` is the unit as it was when the form was opened. Only changed fields are written. */
  async function update(unit: Unit, draft: UnitDraft): Promise<MasterResult> {
    const problem = lockOf(unit) ?? problemOf(draft, unit.id);
    if (problem) return refusal(problem);
    await repos.masters.update('units', unit.id, changedColumns(unitColumns(unit), unitColumns(draft)));
    return { ok: true, id: unit.id };
  }

  async function remove(unit: Unit): Promise<MasterResult> {
    const lock = lockOf(unit);
    if (lock) return refusal(lock);
    // Counts the items with this base unit now. `counts` may still be loading, and would make every unit look unused.
    const inUse = (await readQuery(db, countsQuery, mapCounts))[unit.id];
    // A missing entry and a count of 0 both let the deletion through.
    return inUse ? refusal('items_unitInUse') : removeMaster(repos.masters, 'units', unit.id);
  }

  /** The conversions from this unit to others, e.g. from a box to 12 pieces. */
  const ratesOf = (unit: Unit) =>
    conversions.data
      .filter(({ baseUnitId }) => baseUnitId === unit.id)
      .map(({ id, factor, secondaryUnitId }) => ({
        id,
        factor: factor.toString(),
        secondary: all.data.find((other) => other.id === secondaryUnitId)?.code ?? '',
      }));

  // The search narrows only `units`; `counts` and `ratesOf` still cover the whole list.
  return {
    ...allReads(all, counts, conversions),
    units: all.data.filter((unit) => finds(search, unitWords(unit))),
    counts: counts.data,
    validate,
    create,
    update,
    remove,
    ratesOf,
    decimalOptions: unitDecimalOptions,
  };
}
