import { useState } from 'react';
import { useT } from '@/core/messages/useT';
import { type SavedExpenseItem, useExpenseItemEditor } from '@/features/cashbank/expenses/useExpenseItemEditor';
import { Button } from '@/ui/controls/Button';
import { Segmented } from '@/ui/controls/Segmented';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { MoneyInput } from '@/ui/fields/MoneyInput';
import { OptionPicker } from '@/ui/fields/OptionPicker';
import { EditorField } from '../../cashbank/EditorField';
import { EditorSheet } from '../../cashbank/EditorSheet';
import { HsnPickerSheet } from '../../shared/fields/HsnPickerSheet';

export const ITEM_DESCRIPTION_MAX = 500;
const HSN_MAX = 20;

interface Target {
  /** Null creates a new item. */
  readonly id: string | null;
  /** The name that a new item starts with. */
  readonly name?: string;
}

export interface ExpenseItemSheetProps {
  /** Null keeps the sheet closed. */
  readonly target: Target | null;
  readonly onClose: () => void;
  readonly onSaved?: (item: SavedExpenseItem) => void;
}

function OpenSheet({ target, onClose, onSaved }: ExpenseItemSheetProps & { readonly target: Target }) {
  const t = useT();
  const editor = useExpenseItemEditor(target);
  const [findingHsn, setFindingHsn] = useState(false);

  async function save() {
    const result = await editor.save();
    if (result.ok) onSaved?.(result.item);
    return result;
  }

  return (
    <EditorSheet
      title={t(editor.isNew ? 'exp_addItem' : 'exp_editItem')}
      editor={{ ...editor, save }}
      canSave={editor.canManage}
      savedMessage="exp_itemSaved"
      onClose={onClose}
    >
      <EditorField editor={editor} field="name" label="exp_itemName" help="exp_itemNameHelp" required autoFocus />
      <EditorField
        editor={editor}
        field="hsnSac"
        label="exp_itemHsn"
        help="exp_itemHsnHelp"
        maxLength={HSN_MAX}
        button={
          <Button
            variant="ghost"
            icon="search"
            accessibilityLabel={t('hsn_open')}
            onPress={() => setFindingHsn(true)}
          />
        }
      />
      <EditorField
        editor={editor}
        field="description"
        label="exp_itemDescription"
        help="exp_itemDescriptionHelp"
        maxLength={ITEM_DESCRIPTION_MAX}
      />
      <EditorField
        editor={editor}
        field="price"
        label="exp_price"
        help="exp_priceHelp"
        as={MoneyInput}
        placeholder="0.00"
      />
      <Segmented
        label={t('exp_pricing')}
        value={editor.form.priceInclusive ? 'incl' : 'excl'}
        options={[
          { id: 'excl', label: t('exp_taxExcluded') },
          { id: 'incl', label: t('exp_taxIncluded') },
        ]}
        onChange={(mode) => editor.set('priceInclusive', mode === 'incl')}
      />
      <FieldWithHelp label={t('exp_taxRate')} help={t('exp_taxRateHelp')}>
        <OptionPicker
          label={t('exp_taxRate')}
          options={editor.taxOptions.map(({ id, label }) => ({ value: id, label }))}
          value={editor.form.tax}
          placeholder={t('sales_taxNone')}
          onPick={(tax) => editor.set('tax', tax)}
        />
      </FieldWithHelp>
      <HsnPickerSheet
        open={findingHsn}
        onPick={(code) => editor.set('hsnSac', code)}
        onClose={() => setFindingHsn(false)}
      />
    </EditorSheet>
  );
}

export function ExpenseItemSheet({ target, ...sheet }: ExpenseItemSheetProps) {
  return target && <OpenSheet key={target.id} target={target} {...sheet} />;
}
