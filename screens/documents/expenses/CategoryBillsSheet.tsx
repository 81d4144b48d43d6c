import { useState } from 'react';
import { useT } from '@/core/messages/useT';
import { type ExpenseCategory, expenseTypeLabel } from '@/features/cashbank/expenses/expenseCategories';
import { useExpenseCategoryEditor } from '@/features/cashbank/expenses/useExpenseCategoryEditor';
import type { Expenses } from '@/features/cashbank/expenses/useExpenses';
import { Button } from '@/ui/controls/Button';
import { Wrap } from '@/ui/page/Wrap';
import { Sheet } from '@/ui/sheets/Sheet';
import { AmountRow } from '@/ui/text/AmountRow';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { AskToDeleteSheet } from '../../cashbank/AskToDeleteSheet';
import { FirmFilterChip } from '../../shared/firms/FirmFilterChip';
import { ExpenseCategorySheet } from './ExpenseCategorySheet';
import { ExpenseRows, RedeemedRows } from './ExpenseRows';
import { useExpenseMenu } from './useExpenseMenu';

const billsStyles = themed(({ space }) => ({ button: { flexGrow: 1, flexShrink: 1, paddingHorizontal: space[2] } }));

function DeleteCategory({ id, onClose }: { readonly id: string; readonly onClose: () => void }) {
  const editor = useExpenseCategoryEditor({ id });
  return (
    <AskToDeleteSheet
      title="exp_deleteCategory"
      body="exp_deleteConfirm"
      confirm="exp_deleteCategory"
      deleted="exp_categoryDeleted"
      // Closed until the category is loaded. If the user confirmed earlier, the question would close without deleting
      // anything.
      remove={editor.isLoading ? null : editor.remove}
      onClose={onClose}
    />
  );
}

export function ExpenseFirmChip({ x }: { readonly x: Expenses }) {
  if (!x.firmFilter.show) return null;
  return (
    <Wrap>
      <FirmFilterChip {...x.firmFilter} value={x.firmId} onChange={x.setFirm} />
    </Wrap>
  );
}

/** The expenses of the chosen category. The sheet closes when the category is deleted. */
export function CategoryBillsSheet({ x, category }: { readonly x: Expenses; readonly category: ExpenseCategory }) {
  const t = useT();
  const styles = useStyles(billsStyles);
  const [openedSheet, setOpenedSheet] = useState<'edit' | 'delete' | null>(null);
  const close = () => x.select(null);
  const menu = useExpenseMenu(x, close);
  const { name, code, expenseType, system, amount } = category;
  const id = x.idForCode(code);
  const known = !x.transactionsLoading && !x.error;
  const ofFirm = known ? (x.firmTotal?.value ?? null) : null;
  function openSale(saleId: string) {
    close();
    x.openSale(saleId);
  }
  const footer = x.canManage && !system && (
    <>
      <Button
        variant="secondary"
        style={styles.button}
        label={t('exp_deleteCategory')}
        onPress={() => setOpenedSheet('delete')}
      />
      <Button
        variant="secondary"
        icon="edit"
        style={styles.button}
        label={t('sc_edit')}
        onPress={() => setOpenedSheet('edit')}
      />
    </>
  );
  return (
    <>
      <Sheet open snackbar title={name} footer={footer} onClose={close}>
        <Text variant="muted">
          {t(expenseTypeLabel(expenseType))}
          {system && ` · ${t('exp_featureMade')}`}
        </Text>
        <ExpenseFirmChip x={x} />
        <AmountRow label={t('exp_total')} value={x.firmId ? ofFirm : amount} size="lg" />
        <AmountRow label={t('exp_balance')} value={known ? x.balance.value : null} />
        {x.loyaltyRedeemed ? <RedeemedRows x={x} onPress={openSale} /> : <ExpenseRows x={x} onPress={menu.open} />}
      </Sheet>
      {menu.sheets}
      <ExpenseCategorySheet
        target={id && openedSheet === 'edit' ? { id } : null}
        onClose={() => setOpenedSheet(null)}
      />
      {id && openedSheet === 'delete' && <DeleteCategory id={id} onClose={() => setOpenedSheet(null)} />}
    </>
  );
}
