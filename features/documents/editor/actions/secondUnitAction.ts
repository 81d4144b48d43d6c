import type { UnitChoice } from '@/data/items/itemLookups';
import { ItemRepository } from '@/data/items/itemRepository';
import { readQuery } from '@/data/store/readQuery';
import type { Decimal } from '@/domain/money/decimal';
import { dispatchEdit } from '../model/editorDispatch';
import type { OpenEditor } from '../model/editorSession';
import type { EditorLine } from '../state/editorLine';
import { findLine } from '../state/lineNumbers';

/** Makes the unit of a line the second unit of its item. `factor` tells how many of these units make one stock unit. */
export function secondUnitAction(editor: OpenEditor) {
  const { store, around, queue } = editor;

  async function setUnit(line: EditorLine | undefined, factor: Decimal) {
    const { key = '', itemId = null, unitCode = '', stockUnit = '' } = line ?? {};
    if (!itemId) return { ok: false };
    const { company, units } = around().setup;
    const { db, repos } = company;
    const countBy = (unitChoice: UnitChoice | null) =>
      dispatchEdit(editor, { type: 'setSecondUnit', key, itemId, units: unitChoice });

    // The item may have got a second unit since the line was entered, e.g. on another device. The item keeps that unit.
    const found = await readQuery(db, ItemRepository.unitChoicesQuery([itemId]), ItemRepository.mapUnitChoices);
    if (found[itemId]) {
      countBy(found[itemId]);
      return { ok: true };
    }
    const write = (secondary_unit_id: string | null, conversion_factor: string | null) =>
      repos.masters.update('items', itemId, { secondary_unit_id, conversion_factor });
    await write(units.find(({ code }) => code === unitCode)?.id ?? null, factor.toFixed());
    countBy({ base: stockUnit, secondary: unitCode, factor: factor.toFixed() });
    const undo = async () => {
      await write(null, null);
      countBy(null);
    };
    return { ok: true, undo };
  }

  return (key: string, factor: Decimal) => {
    // Finds the line now: before the queued task runs, the line may be merged into another one with the same item.
    const line = findLine(store.getState().state, key);
    // Runs in the queue, so that a save that is pressed meanwhile already uses the new unit.
    return queue.run(() => setUnit(line, factor));
  };
}
