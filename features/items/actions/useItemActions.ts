import { useCompanyData } from '@/core/company/companyContext';
import { useCan } from '@/core/company/permissions';
import { useT } from '@/core/messages/useT';
import type { Item } from '@/data/items/item';
import { Perm } from '@/domain/company/permissions';
import { useSaleSettings } from '../../shared/documents/saleSettings';
import { duplicateFields } from '../editor/itemColumns';
import { kindOfItem } from '../editor/itemForm';
import { canCreateKind } from '../sellKind';
import { useStockAdjustForm } from './useStockAdjustForm';

const notAllowed = { ok: false, message: 'err_noPermission' } as const;

/** What can be done to one item outside its editor. A write that fails throws. */
export function useItemActions() {
  const t = useT();
  const { orgId, companyId, repos } = useCompanyData();
  const canWrite = useCan(Perm.itemsWrite);
  const { sellKind } = useSaleSettings();
  const canDuplicate = (item: Item) => canCreateKind(sellKind, kindOfItem(item));

  return {
    canDuplicate,
    /** The copy has the item's prices, units and categories, and none of its stock, pictures or own fields. */
    async duplicate(item: Item) {
      if (!canWrite) return notAllowed;
      if (!canDuplicate(item)) throw new Error(`item.sell_kind ${sellKind}: no new ${item.kind}`);
      const fields = duplicateFields(item, t('items_copySuffix'));
      const categoryIds = await repos.items.categoryIds(item.id);
      return { ok: true, id: await repos.items.save({ orgId, companyId, fields, categoryIds }) } as const;
    },
    async remove({ id }: Item) {
      if (!canWrite) return notAllowed;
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
