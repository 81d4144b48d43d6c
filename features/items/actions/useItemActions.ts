import { useCompanyData } from '@/core/company/companyContext';
import { useCan } from '@/core/company/permissions';
import { useT } from '@/core/messages/useT';
import type { Item } from '@/data/items/item';
import { itemsByIdQuery } from '@/data/items/itemList';
import { ItemRepository } from '@/data/items/itemRepository';
import { readQuery } from '@/data/store/readQuery';
import { Perm } from '@/domain/company/permissions';
import { useSaleSettings } from '../../shared/documents/saleSettings';
import { useOpeningLock } from '../../shared/editing/openingLock';
import { duplicateFields } from '../editor/itemColumns';
import { kindOfItem } from '../editor/itemForm';
import { canCreateKind } from '../sellKind';
import { stockStatus } from '../stockStatus';
import { useQtyFormat } from '../useQtyFormat';
import { useStockAdjustForm } from './useStockAdjustForm';

const notAllowed = { ok: false, message: 'err_noPermission' } as const;

/** Actions on a stored item outside its editor. All but `adjust` throw if a write fails. */
export function useItemActions() {
  const t = useT();
  const { db, orgId, companyId, repos } = useCompanyData();
  const canWrite = useCan(Perm.itemsWrite);
  const { sellKind, stock: keepsStock } = useSaleSettings();
  const openingLock = useOpeningLock();
  const fmtQty = useQtyFormat();
  const canDuplicate = (item: Item) => canCreateKind(sellKind, kindOfItem(item));

  /** The item's stock in all godowns as text, e.g. "46 PCS". Empty if there is none, or if it is not tracked. */
  async function stockText({ id }: Item): Promise<string> {
    const [item] = await readQuery(db, itemsByIdQuery({ companyId, branchId: null }, [id]), ItemRepository.mapItems);
    if (!item || !keepsStock || stockStatus(item) === 'untracked' || !item.stock.gt(0)) return '';
    return `${fmtQty(item.stock, item.unitDecimals)} ${item.unitCode ?? ''}`.trim();
  }

  return {
    canDuplicate,
    /**
     * Copies an item with its prices, units and categories, but without its code, stock, pictures and custom fields.
     */
    async duplicate(item: Item) {
      if (!canWrite) return notAllowed;
      if (!canDuplicate(item)) throw new Error(`item.sell_kind ${sellKind}: no new ${item.kind}`);
      const fields = duplicateFields(item, t('items_copySuffix'));
      const categoryIds = await repos.items.categoryIds(item.id);
      return { ok: true, id: await repos.items.save({ orgId, companyId, fields, categoryIds }) } as const;
    },
    /**
     * Deletes an item. If it has stock and `isSure` is false, returns the stock as `held` instead, to ask the user
     * first.
     */
    async remove(item: Item, isSure = false) {
      if (!canWrite) return notAllowed;
      const held = isSure ? '' : await stockText(item);
      if (held) return { ok: false, held } as const;
      const { id } = item;
      const restoreBoth = await repos.stock.deleteWithOpening(id, openingLock);
      if (restoreBoth) return { ok: true, id, undo: restoreBoth } as const;
      await repos.items.delete(id);
      return { ok: true, id, undo: () => repos.masters.update('items', id, { deleted_at: null }) } as const;
    },
    async setActive({ id }: Item, active: boolean) {
      if (!canWrite) return notAllowed;
      await repos.items.setActive(id, active);
      return { ok: true, id } as const;
    },
    adjust: useStockAdjustForm(),
  };
}
