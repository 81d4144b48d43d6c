/*
 * Shows the form for a ledger and asks before deleting one. `OpenAccountEditor` makes one editor
 * with `useAccountEditor`, and the group picker, the fields, the save button and the deletion work
 * on it. The group is chosen in a second sheet, which writes its code straight to that editor. A
 * system ledger shows a notice in place of the fields and gets no save button.
 */
import { useState } from 'react';
import { useT } from '@/core/messages/useT';
import { sectionLabel } from '@/features/cashbank/chart/chartRows';
import { type AccountEditor, useAccountEditor } from '@/features/cashbank/chart/useAccountEditor';
import { utcToday } from '@/features/cashbank/utcToday';
import { Button } from '@/ui/controls/Button';
import { Segmented } from '@/ui/controls/Segmented';
import { DayInput } from '@/ui/fields/DayInput';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { MoneyInput } from '@/ui/fields/MoneyInput';
import { PickerField } from '@/ui/fields/PickerField';
import { SwitchRow } from '@/ui/fields/SwitchRow';
import { EmptyState } from '@/ui/lists/EmptyState';
import { AccountField } from '../AccountField';
import { AskToDeleteSheet } from '../AskToDeleteSheet';
import { EditorField } from '../EditorField';
import { EditorSheet } from '../EditorSheet';
import { AccountTypeSheet } from './AccountTypeSheet';

export interface AccountEditorSheetProps {
  /** Null keeps the sheet closed. An `id` of null creates a new ledger. */
  readonly target: { readonly id: string | null } | null;
  readonly onClose: () => void;
}

function GroupField({ editor }: { readonly editor: AccountEditor }) {
  const t = useT();
  // The sheet for groups is mounted only while this is true; it closes itself once a group is
  // picked.
  const [open, setOpen] = useState(false);
  // The form stores the code of the group, and its label is looked up here. With no match the
  // value is an empty string, which leaves room for the placeholder; otherwise it reads 'section /
  // name'.
  const group = editor.groups.find(({ code }) => code === editor.form.groupCode);
  const error = editor.error('groupCode');
  return (
    <FieldWithHelp label={t('acc_accountType')} help={t('acc_groupHelp')} error={error && t(error)} required>
      <PickerField
        label={t('acc_accountType')}
        value={group ? `${t(sectionLabel(group.section))} / ${group.name}` : ''}
        placeholder={t('acc_searchAccountType')}
        invalid={error !== undefined}
        onPress={() => setOpen(true)}
      />
      {open && <AccountTypeSheet editor={editor} onClose={() => setOpen(false)} />}
    </FieldWithHelp>
  );
}

function LedgerFields({ editor }: { readonly editor: AccountEditor }) {
  const t = useT();
  // The parent's field is shown for a sub-account alone, and its options carry ledger codes, so
  // `parentLedgerCode` holds a code and not a name. The opening balance is split over two fields:
  // 500 on the credit side is an `openingAmount` of 500 with 'cr' as `openingSide`.
  const { form, set } = editor;
  return (
    <>
      <GroupField editor={editor} />
      <EditorField
        editor={editor}
        field="name"
        label="acc_colName"
        help="acc_nameHelp"
        required
        placeholder={t('acc_enterAccountName')}
        autoCorrect={false}
      />
      <SwitchRow label={t('acc_makeSubAccount')} value={form.isSubAccount} onChange={editor.setSubAccount} />
      {form.isSubAccount && (
        <AccountField
          label="acc_parentAccount"
          help="acc_groupHelp"
          placeholder="acc_searchParentAccount"
          error={editor.error('parentLedgerCode')}
          options={editor.ledgerOptions.map(({ code, name }) => ({ value: code, label: name }))}
          value={form.parentLedgerCode}
          onPick={(code) => set('parentLedgerCode', code)}
        />
      )}
      <EditorField
        editor={editor}
        field="displayCode"
        label="acc_colCode"
        help="acc_codeHelp"
        placeholder={t('acc_enterAccountCode')}
        autoCorrect={false}
      />
      <EditorField
        editor={editor}
        field="openingAmount"
        label="acc_openingBalance"
        help="acc_openingBalanceHelp"
        as={MoneyInput}
        placeholder="0"
      />
      <Segmented
        label={t('acc_openingBalance')}
        value={form.openingSide}
        options={[
          { id: 'dr', label: t('acc_dr') },
          { id: 'cr', label: t('acc_cr') },
        ]}
        onChange={(side) => set('openingSide', side)}
      />
      <EditorField editor={editor} field="openingAsOf" label="acc_asOf" help="acc_openingBalanceHelp" as={DayInput} />
    </>
  );
}

function OpenAccountEditor({ id, onClose }: { readonly id: string | null; readonly onClose: () => void }) {
  const t = useT();
  const editor = useAccountEditor({ id }, utcToday());
  const [asking, setAsking] = useState(false);
  // Serves as the title and also as the message after a save.
  const title = editor.isNew ? 'acc_addAccount' : 'acc_editAccountTitle';

  // A successful deletion closes the whole editor and not just the question, as its ledger is
  // gone. After a refusal the editor stays open. The delete sheet gets the result in both cases.
  async function remove() {
    const result = await editor.remove();
    if (result.ok) onClose();
    return result;
  }

  // `EditorSheet` draws `beside` inside its footer, which exists only if `canSave` is true. System
  // ledgers, and users who can't manage ledgers, therefore get no delete button either. A new
  // ledger has nothing to delete yet.
  const deleteButton = <Button variant="ghost" icon="trash" label={t('acc_delete')} onPress={() => setAsking(true)} />;
  return (
    <EditorSheet
      title={t(title)}
      editor={editor}
      canSave={editor.canManage && !editor.system}
      savedMessage={title}
      beside={!editor.isNew && deleteButton}
      onClose={onClose}
    >
      {editor.system ? <EmptyState icon="lock" title={t('acc_system')} /> : <LedgerFields editor={editor} />}
      <AskToDeleteSheet
        title="acc_delete"
        body="acc_deleteConfirm"
        confirm="acc_delete"
        deleted="acc_delete"
        remove={asking ? remove : null}
        onClose={() => setAsking(false)}
      />
    </EditorSheet>
  );
}

/** Creates, changes or deletes a ledger in the chart of accounts. */
export function AccountEditorSheet({ target, onClose }: AccountEditorSheetProps) {
  // Changing the `id` mounts a new editor, so text typed for one ledger doesn't carry over to
  // another; a null target unmounts it.
  return target && <OpenAccountEditor key={target.id} id={target.id} onClose={onClose} />;
}
