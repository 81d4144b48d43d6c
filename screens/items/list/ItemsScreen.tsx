import { useState } from 'react';
import { useT } from '@/core/messages/useT';
import { paths } from '@/core/navigation/paths';
import { useItemCommands } from '@/features/items/actions/useItemCommands';
import { type ItemsHub, type ListedItem, useItemsHub } from '@/features/items/hub/useItemsHub';
import { stockStatus } from '@/features/items/stockStatus';
import { useSaleSettings } from '@/features/shared/documents/saleSettings';
import { useNavigate } from '@/features/shared/editing/useRoute';
import { Chip } from '@/ui/controls/Chip';
import { ChipRow } from '@/ui/controls/ChipRow';
import { CompanyHeader } from '@/ui/page/CompanyHeader';
import { Page } from '@/ui/page/Page';
import { PageBody } from '@/ui/page/PageBody';
import { ActionSheet } from '@/ui/sheets/ActionSheet';
import { OptionSheet } from '@/ui/sheets/OptionSheet';
import { AdjustStockSheet } from '../actions/AdjustStockSheet';
import { DeleteItemSheet } from '../actions/DeleteItemSheet';
import { ItemEditorModal } from '../editor/ItemEditorScreen';
import { CategoriesList } from '../masters/CategoriesList';
import { UnitsList } from '../masters/UnitsList';
import { ItemsList } from './ItemsList';

function Top({ hub }: { readonly hub: ItemsHub }) {
  const t = useT();
  const navigate = useNavigate();
  const { godowns } = useSaleSettings();
  return (
    <>
      <CompanyHeader title={t('items')} />
      <ChipRow label={t('items')}>
        {hub.tabs.map(({ id, label, icon }) => (
          <Chip key={id} on={id === hub.tab} label={t(label)} icon={icon} onPress={() => hub.setTab(id)} />
        ))}
        {godowns && (
          <Chip on={false} label={t('godown_manage')} icon="warehouse" onPress={() => navigate(paths.godowns)} />
        )}
        <Chip on={false} label={t('nav_barcodeGenerator')} icon="barcode" onPress={() => navigate(paths.barcodes)} />
      </ChipRow>
    </>
  );
}

/** The items tab, with lists of products, services, categories and units. */
export function ItemsScreen() {
  const t = useT();
  const navigate = useNavigate();
  const hub = useItemsHub({ navigate });
  const commands = useItemCommands();
  const [sheet, setSheet] = useState<'sort' | 'godown' | null>(null);
  const close = () => setSheet(null);
  const { filter, godown, sortOptions, editor } = hub;
  const sortOf = (id: string) => sortOptions.find((option) => option.id === id);
  const newLabel = t(hub.kind === 'goods' ? 'items_newProduct' : 'items_newService');
  const openMenu = (item: ListedItem) =>
    commands.menu(item, () => hub.openEdit(item.id), stockStatus(item) !== 'untracked', hub.canAdjust);
  const Masters = hub.tab === 'categories' ? CategoriesList : UnitsList;
  // Hidden on first use, when the empty list has a button for it.
  const showsAddButton = hub.canCreate && (!hub.isEmpty || hub.filterActive);

  return (
    <Page header={<Top hub={hub} />} fab={showsAddButton && { label: newLabel, onPress: () => hub.openNew() }}>
      {hub.isListTab ? (
        <ItemsList
          hub={hub}
          sortLabel={t(sortOf(filter.sort)?.label ?? 'items_sortNameAsc')}
          newLabel={newLabel}
          onSort={() => setSheet('sort')}
          onGodown={() => setSheet('godown')}
          onOpen={(id) => navigate(paths.itemEdit(id))}
          onLongPress={hub.canManage ? openMenu : undefined}
        />
      ) : (
        <PageBody>
          <Masters canManage={hub.canManage} />
        </PageBody>
      )}
      <OptionSheet
        open={sheet === 'sort'}
        title={t('items_sort')}
        options={sortOptions.map(({ id, label }) => ({ value: id, label: t(label) }))}
        value={filter.sort}
        onPick={(id) => hub.setSort(sortOf(id)?.id ?? 'name')}
        onClose={close}
      />
      <OptionSheet
        open={sheet === 'godown'}
        title={t('items_godown')}
        options={[{ id: '', name: t('items_allGodowns') }, ...godown.options].map(({ id, name }) => ({
          value: id,
          label: name,
          icon: 'warehouse',
        }))}
        value={godown.branchId ?? ''}
        onPick={(id) => godown.set(id || null)}
        onClose={close}
      />
      <ActionSheet {...commands.menuSheet} />
      <AdjustStockSheet adjust={commands.actions.adjust} />
      <DeleteItemSheet commands={commands} />
      {/* The editor stays open even if the window has become narrow, so that typed values are not lost. */}
      {editor && <ItemEditorModal key={editor.id} target={editor} onClose={hub.closeEditor} onSaved={hub.onSaved} />}
    </Page>
  );
}
