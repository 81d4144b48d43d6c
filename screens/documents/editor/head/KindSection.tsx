import { memo, useState } from 'react';
import { useT } from '@/core/messages/useT';
import type { DocumentEditor } from '@/features/documents/editor/useDocumentEditor';
import { Button } from '@/ui/controls/Button';
import { Segmented } from '@/ui/controls/Segmented';
import { FieldCell, FieldRow } from '@/ui/fields/FieldRow';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { OptionPicker } from '@/ui/fields/OptionPicker';
import { SwitchRow } from '@/ui/fields/SwitchRow';
import { Note } from '@/ui/text/Note';
import { Text } from '@/ui/text/Text';
import { ExpenseCategorySheet } from '../../expenses/ExpenseCategorySheet';
import { FormCard } from '../fields/FormCard';
import { codeInput, TextField } from '../fields/TextField';
import { useFocusAtFirst } from '../fields/useFocusAtFirst';

const EXPENSE_NUMBER_MAX = 16;

const modeView = (e: DocumentEditor) => ({
  dispatch: e.dispatch,
  mode: e.state.paymentMode,
  lockReason: e.modeLockReason,
});

const ModeSwitch = memo(function ModeSwitch({ dispatch, mode, lockReason }: ReturnType<typeof modeView>) {
  const t = useT();
  return (
    <>
      <Segmented
        label={t('sales_mode')}
        value={mode}
        disabled={lockReason !== null}
        options={[
          { id: 'credit', label: t('sales_credit'), icon: 'clock' },
          { id: 'cash', label: t('sales_cash'), icon: 'wallet' },
        ]}
        onChange={(next) => dispatch({ type: 'setMode', mode: next })}
      />
      {lockReason && <Text variant="caption">{t(lockReason)}</Text>}
    </>
  );
});

const expenseView = (e: DocumentEditor) => ({
  expense: e.expense,
  isNew: e.isNew,
  takesFocus: e.presentation === 'tab',
  number: e.state.number ?? '',
  categoryError: e.error('expenseAccountCode'),
  numberError: e.error('number'),
});

const ExpenseFields = memo(function ExpenseFields(view: ReturnType<typeof expenseView>) {
  const { expense, categoryError } = view;
  const t = useT();
  const [adding, setAdding] = useState(false);
  const category = useFocusAtFirst(view.takesFocus);
  const addCategory = (closeList: () => void) => (
    <Button
      variant="soft"
      icon="plus"
      label={t('exp_addCategory')}
      onPress={() => {
        closeList();
        setAdding(true);
      }}
    />
  );
  return (
    <FormCard>
      <SwitchRow
        label={t('exp_gst')}
        caption={expense.gst && view.isNew ? t('exp_gstOwed') : undefined}
        value={expense.gst}
        disabled={!view.isNew}
        onChange={expense.setGst}
      />
      <FieldRow>
        <FieldCell width={240}>
          <FieldWithHelp
            label={t('exp_category')}
            help={t('exp_categoryHelp')}
            error={categoryError ? t(categoryError) : undefined}
            required
          >
            <OptionPicker
              ref={category}
              label={t('exp_category')}
              options={expense.categories.map(({ code, name }) => ({ value: code, label: name }))}
              value={expense.category}
              placeholder={t('exp_searchCategory')}
              invalid={Boolean(categoryError)}
              onPick={expense.setCategory}
              extra={addCategory}
            />
          </FieldWithHelp>
        </FieldCell>
        <FieldCell width={140}>
          <TextField
            {...codeInput}
            label="exp_expenseNo"
            help="exp_expenseNoHelp"
            error={view.numberError}
            maxLength={EXPENSE_NUMBER_MAX}
            value={view.number}
            onChangeText={expense.setNumber}
          />
        </FieldCell>
      </FieldRow>
      <ExpenseCategorySheet
        target={adding ? { id: null } : null}
        onSaved={expense.setCategory}
        onClose={() => setAdding(false)}
      />
    </FormCard>
  );
});

/** The first fields of the form, e.g. cash or credit for a bill, or the category of an expense. */
export function KindSection({ e }: { readonly e: DocumentEditor }) {
  const t = useT();
  return (
    <>
      {e.expense.on ? <ExpenseFields {...expenseView(e)} /> : e.show.cashToggle && <ModeSwitch {...modeView(e)} />}
      {e.freed && (
        <Note icon="info" tone="info">
          {t('sales_cashFrees', { amount: e.freed.text })}
        </Note>
      )}
    </>
  );
}
