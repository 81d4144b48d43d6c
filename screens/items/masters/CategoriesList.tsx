import { useState } from 'react';
import { useT } from '@/core/messages/useT';
import { type Category, useCategories } from '@/features/items/masters/useCategories';
import { useRemoveMaster } from '@/features/items/masters/useRemoveMaster';
import { Button } from '@/ui/controls/Button';
import { EmptyState } from '@/ui/lists/EmptyState';
import { ListRow } from '@/ui/lists/ListRow';
import { Loading, ReadFailed } from '@/ui/page/PageStates';
import { Icon } from '@/ui/theme/Icon';
import { NothingMatches } from '../../shared/lists/NothingMatches';
import { RowActions } from '../../shared/lists/RowActions';
import { RowCard } from '../../shared/lists/RowCard';
import { NameSheet } from './NameSheet';
import { Toolbar } from './Toolbar';

/** The categories tab of the items screen. Place it in a `PageBody`. */
export function CategoriesList({ canManage }: { readonly canManage: boolean }) {
  const t = useT();
  const [search, setSearch] = useState('');
  const [editing, setEditing] = useState<Category | 'new' | null>(null);
  const { categories, counts, isLoading, error, retry, ...model } = useCategories(search);
  const remove = useRemoveMaster(model.remove);
  const renamed = editing === 'new' ? null : editing;

  async function submit(name: string) {
    const result = await (renamed ? model.rename(renamed, name) : model.create(name));
    if (!result.ok) return result;
    setEditing(null);
    return null;
  }

  const rowOf = (category: Category) => (
    <ListRow
      key={category.id}
      title={category.name}
      titleLines={2}
      subtitle={t('items_itemCount', { count: counts[category.id] ?? 0 })}
      left={<Icon name="tags" />}
      right={
        canManage && (
          <RowActions
            editLabel={t('items_rename')}
            deleteLabel={t('delete')}
            onEdit={() => setEditing(category)}
            onDelete={() => void remove(category, category.name)}
          />
        )
      }
    />
  );

  if (error) return <ReadFailed error={error} retry={retry} />;
  const add = canManage && <Button icon="plus" label={t('items_newCategory')} onPress={() => setEditing('new')} />;
  return (
    <>
      <Toolbar search={search} onSearch={setSearch} placeholder={t('items_searchCategories')} add={add} />
      {isLoading ? (
        <Loading />
      ) : categories.length > 0 ? (
        <RowCard>{categories.map(rowOf)}</RowCard>
      ) : search.trim() ? (
        <NothingMatches onClear={() => setSearch('')} />
      ) : (
        <EmptyState icon="tags" title={t('items_noCategories')} body={t('items_noCategoriesBody')} />
      )}
      <NameSheet
        open={editing !== null}
        title={t(renamed ? 'items_renameCategory' : 'items_newCategory')}
        label={t('itemCategory')}
        help={t('helpItem_category')}
        initial={renamed?.name ?? ''}
        onClose={() => setEditing(null)}
        submit={submit}
      />
    </>
  );
}
