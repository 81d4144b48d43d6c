import { type PlainMessageId, useT } from '@/core/messages/useT';
import { useHelpTexts } from '../../shared/editing/useHelpTexts';
import { useItemFieldLabels } from '../itemFieldLabels';
import type { ItemKind } from '../sellKind';
import { ITEM_HELP_PREFIX, type ItemField, itemFieldMeta } from './itemFieldMeta';

const serviceLabels: { readonly [Field in ItemField]?: PlainMessageId } = {
  name: 'items_serviceName',
  hsnSac: 'items_serviceHsn',
  sku: 'items_serviceCode',
};

/** The labels and help texts of the item form's fields. */
export function useItemFieldTexts(kind: ItemKind) {
  const t = useT();
  const own = useItemFieldLabels();
  const topics = useHelpTexts(ITEM_HELP_PREFIX);
  return {
    labels: itemFieldMeta,
    label(field: ItemField): string {
      if (field === 'mrp' || field === 'description') return own[field];
      return t((kind === 'service' && serviceLabels[field]) || itemFieldMeta[field].label);
    },
    help: (field: ItemField): string => topics.get(itemFieldMeta[field].topic) || t(itemFieldMeta[field].help),
  };
}
