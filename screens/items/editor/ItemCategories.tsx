import { useState } from 'react';
import { useT } from '@/core/messages/useT';
import { useAction } from '@/features/shared/editing/useAction';
import { plainText } from '@/features/shared/values/plainText';
import { Button } from '@/ui/controls/Button';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { Input } from '@/ui/fields/Input';
import { PickerField } from '@/ui/fields/PickerField';
import { SideBySide } from '@/ui/page/SideBySide';
import { MultiOptionSheet } from '@/ui/sheets/MultiOptionSheet';
import { Sheet } from '@/ui/sheets/Sheet';
import { ItemFieldFrame, type ItemPartProps } from './ItemFields';

interface SheetProps extends ItemPartProps {
  readonly onClose: () => void;
}

function CategorySheet({ editor, onClose, onNew }: SheetProps & { readonly onNew: () => void }) {
  const t = useT();
  const [search, setSearch] = useState('');
  const found = editor.categories.filter(({ name }) => plainText(name).includes(plainText(search)));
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

function NewCategorySheet({ editor, onClose }: SheetProps) {
  const t = useT();
  const [name, setName] = useState('');
  const { run, busy } = useAction(async () => {
    // A name that could not be stored stays for another try.
    if ((await editor.createCategory(name)) || !name.trim()) onClose();
  });
  const footer = (
    <SideBySide>
      <Button variant="success" icon="check" label={t('save')} busy={busy} onPress={() => run()} />
    </SideBySide>
  );
  return (
    <Sheet open snackbar title={t('items_newCategory')} busy={busy} footer={footer} onClose={onClose}>
      <FieldWithHelp label={t('itemCategory')} help={t('helpItem_category')} required>
        <Input autoFocus value={name} onChangeText={setName} onSubmitEditing={() => run()} />
      </FieldWithHelp>
    </Sheet>
  );
}

export function ItemCategories({ editor }: ItemPartProps) {
  const t = useT();
  const [sheet, setSheet] = useState<'pick' | 'new' | null>(null);
  const close = () => setSheet(null);
  const names = editor.values.categoryIds.flatMap((id) => editor.categories.find((each) => each.id === id)?.name ?? []);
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
      {sheet === 'new' && <NewCategorySheet editor={editor} onClose={close} />}
    </>
  );
}
