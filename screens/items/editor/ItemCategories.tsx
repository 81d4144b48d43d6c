import { useState } from 'react';
import { useT } from '@/core/messages/useT';
import { finds } from '@/domain/shared/finds';
import { Button } from '@/ui/controls/Button';
import { PickerField } from '@/ui/fields/PickerField';
import { MultiOptionSheet } from '@/ui/sheets/MultiOptionSheet';
import { NameSheet } from '../masters/NameSheet';
import { ItemFieldFrame, type ItemPartProps } from './ItemFields';

interface CategorySheetProps extends ItemPartProps {
  readonly onNew: () => void;
  readonly onClose: () => void;
}

function CategorySheet({ editor, onClose, onNew }: CategorySheetProps) {
  const t = useT();
  const [search, setSearch] = useState('');
  const found = editor.categories.filter(({ name }) => finds(search, [name]));
  return (
    <MultiOptionSheet
      open
      title={t('itemCategory')}
      options={found.map(({ id, name }) => ({ value: id, label: name, icon: 'tags' }))}
      values={editor.values.categoryIds}
      onToggle={editor.toggleCategory}
      onClose={onClose}
      search={{ value: search, onChangeText: setSearch, placeholder: t('items_searchCategory') }}
      noOptions={t('cf_noChoices')}
      extra={<Button variant="soft" icon="plus" label={t('items_newCategory')} onPress={onNew} />}
    />
  );
}

export function ItemCategories({ editor }: ItemPartProps) {
  const t = useT();
  const [sheet, setSheet] = useState<'pick' | 'new' | null>(null);
  const close = () => setSheet(null);
  const names = editor.values.categoryIds.flatMap((id) => editor.categories.find((each) => each.id === id)?.name ?? []);

  async function create(name: string) {
    // If the category could not be saved, the sheet stays open to try again. The editor has shown the error.
    if ((await editor.createCategory(name)) || !name.trim()) close();
    return null;
  }

  return (
    <>
      <ItemFieldFrame editor={editor} field="categoryIds">
        <PickerField
          label={editor.label('categoryIds')}
          value={names.join(', ')}
          placeholder={t('items_none')}
          onPress={() => setSheet('pick')}
        />
      </ItemFieldFrame>
      {sheet === 'pick' && <CategorySheet editor={editor} onClose={close} onNew={() => setSheet('new')} />}
      <NameSheet
        open={sheet === 'new'}
        title={t('items_newCategory')}
        label={t('itemCategory')}
        help={t('helpItem_category')}
        initial=""
        onClose={close}
        submit={create}
      />
    </>
  );
}
