import type { UnitChoice } from '@/data/items/itemLookups';
import { ItemRepository } from '@/data/items/itemRepository';
import { readQuery } from '@/data/store/readQuery';
import type { Decimal } from '@/domain/money/decimal';
import { dispatchEdit } from '../model/editorDispatch';
import type { OpenEditor } from '../model/editorSession';
import type { EditorLine } from '../state/editorLine';
import { findLine } from '../state/lineNumbers';

/** Gives the item of a line the line's unit as its second one. The factor is that many of them in one of the stock's. */
export function secondUnitAction(editor: OpenEditor) {
  const { store, around, queue } = editor;

  async function give(line: EditorLine | undefined, factor: Decimal) {
    const { key = '', itemId = null, unitCode = '', stockUnit = '' } = line ?? {};
    if (!itemId) return { ok: false };
    const { company, units } = around().setup;
    const { db, repos } = company;
    const countBy = (two: UnitChoice | null) =>
      dispatchEdit(editor, { type: 'setSecondUnit', key, itemId, units: two });

    // It may have got one since the line was entered, on another device or another bill. That stays.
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
    // Put on the bill meanwhile, the line may join another one with its item.
    const line = findLine(store.getState().state, key);
    // A bill that is saved meanwhile counts by it.
    return queue.run(() => give(line, factor));
  };
}
