import { useT } from '@/core/messages/useT';
import { expenseTypeLabel } from '@/features/cashbank/expenses/expenseCategories';
import { useExpenseCategoryEditor } from '@/features/cashbank/expenses/useExpenseCategoryEditor';
import { Segmented } from '@/ui/controls/Segmented';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { EditorField } from '../../cashbank/EditorField';
import { EditorSheet } from '../../cashbank/EditorSheet';

export interface ExpenseCategorySheetProps {
  /** Null keeps the sheet closed. An `id` of null creates a new category. */
  readonly target: { readonly id: string | null } | null;
  readonly onClose: () => void;
  /** Called with the code of the category's account. */
  readonly onSaved?: (code: string) => void;
}

const types = ['direct', 'indirect'] as const;

function OpenSheet({ id, onClose, onSaved }: Omit<ExpenseCategorySheetProps, 'target'> & { id: string | null }) {
  const t = useT();
  const editor = useExpenseCategoryEditor({ id });

  async function save() {
    const result = await editor.save();
    if (result.ok) onSaved?.(result.code);
    return result;
  }

  return (
    <EditorSheet
      title={t(editor.isNew ? 'exp_addCategory' : 'exp_editCategory')}
      editor={{ ...editor, save }}
      canSave={editor.canManage}
      savedMessage="exp_categorySaved"
      onClose={onClose}
    >
      <EditorField
        editor={editor}
        field="name"
        label="exp_categoryName"
        help="exp_categoryNameHelp"
        placeholder={t('exp_categoryName')}
        required
        autoFocus
      />
      <FieldWithHelp label={t('exp_expenseType')}>
        <Segmented
          label={t('exp_expenseType')}
          value={editor.form.expenseType}
          options={types.map((type) => ({ id: type, label: t(expenseTypeLabel(type)) }))}
          onChange={(type) => editor.set('expenseType', type)}
        />
      </FieldWithHelp>
    </EditorSheet>
  );
}

export function ExpenseCategorySheet({ target, ...sheet }: ExpenseCategorySheetProps) {
  return target && <OpenSheet key={target.id} id={target.id} {...sheet} />;
}
