import type { UnitChoice } from '@/data/items/itemLookups';
import { ItemRepository } from '@/data/items/itemRepository';
import { readQuery } from '@/data/store/readQuery';
import type { Decimal } from '@/domain/money/decimal';
import { dispatchEdit } from '../model/editorDispatch';
import type { OpenEditor } from '../model/editorSession';
import { findLine } from '../state/lineNumbers';

/** Says what the unit of a line holds, as units of it in one of the stock's: its item has it as its second unit from then on. */
export function unitAction(editor: OpenEditor) {
  const { store, around, queue } = editor;

  async function say(key: string, factor: Decimal) {
    const { itemId = null, unitCode = '', stockUnit = '' } = findLine(store.getState().state, key) ?? {};
    if (!itemId) return { ok: false };
    const { company, units } = around().setup;
    const { db, repos, orgId, companyId } = company;
    const count = (by: UnitChoice | null) => dispatchEdit(editor, { type: 'setItemUnits', itemId, units: by });

    // Another device, or another bill, may have said it since the line was entered.
    const said = await readQuery(db, ItemRepository.unitChoicesQuery([itemId]), ItemRepository.mapUnitChoices);
    if (said[itemId]) {
      count(said[itemId]);
      return { ok: true };
    }
    const idOf = (unit: string) => units.find(({ code }) => code === unit)?.id ?? '';
    const pair = { baseUnitId: idOf(stockUnit), secondaryUnitId: idOf(unitCode), factor };
    const write = (secondary_unit_id: string | null, conversion_factor: string | null) =>
      repos.masters.update('items', itemId, { secondary_unit_id, conversion_factor });
    await write(pair.secondaryUnitId, factor.toFixed());
    await repos.unitConversions.ensure({ orgId, companyId, ...pair });
    count({ base: stockUnit, secondary: unitCode, factor: factor.toFixed() });
    const undo = async () => {
      await write(null, null);
      count(null);
    };
    return { ok: true, undo };
  }

  // A bill that is saved meanwhile counts by it.
  return (key: string, factor: Decimal) => queue.run(() => say(key, factor));
}
