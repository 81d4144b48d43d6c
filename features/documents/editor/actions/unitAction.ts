import { Perm } from '@/domain/company/permissions';
import { giveSecondUnit } from '../../../items/editor/secondUnit';
import type { TypedFactor } from '../../../items/editor/unitFactor';
import type { ActionResult } from '../../../shared/editing/useAction';
import { largerFirst } from '../../../shared/values/quantities';
import { dispatchEdit } from '../model/editorDispatch';
import type { OpenEditor } from '../model/editorSession';
import { findLine } from '../state/lineNumbers';

/** Says what the unit of a line holds: its item has it as its second unit from then on. */
export function unitAction(editor: OpenEditor) {
  const { store, around, queue } = editor;

  async function say(key: string, factor: TypedFactor): Promise<ActionResult> {
    const line = findLine(store.getState().state, key);
    if (!line?.itemId) return { ok: false };
    const { itemId, name, unitCode, unitChoices } = line;
    const { company, units: all, can } = around().setup;
    if (!unitChoices && !can(Perm.itemsWrite)) return { ok: false, message: 'err_noPermission' };
    const secondaryUnitId = all.find(({ code }) => code === unitCode)?.id ?? null;
    const { units, undo } = await giveSecondUnit(company, itemId, { secondaryUnitId, ...factor });
    if (!units) return { ok: false, message: 'err_unknown' };
    dispatchEdit(editor, { type: 'setItemUnits', itemId, units });
    const takeBack = async () => {
      await undo?.();
      dispatchEdit(editor, { type: 'setItemUnits', itemId, units, taken: true });
    };
    const values = { name, ...largerFirst(units) };
    return { ok: true, message: 'sales_unitSaid', values, ...(undo && { undo: takeBack }) };
  }

  return (key: string, factor: TypedFactor): Promise<ActionResult> => {
    const said = say(key, factor);
    // A bill that is saved meanwhile counts by it.
    queue.waitFor(said);
    return said;
  };
}
