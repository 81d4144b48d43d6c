/*
 * Holds the state and actions of the tax settings screen: the lists, the open form and the delete
 * confirmation. Editing or deleting first checks that the tax is unused, then opens a dialog;
 * saving or confirming repeats that check and then writes. These steps run one at a time through
 * `attempt`, which also checks the permission and turns thrown errors into results. The exempt
 * group runs through all of this as a special case: it is shown as a rate but stored as a group.
 */
import { useMemo, useState } from 'react';
import { toUserError } from '@/core/api/userError';
import { useCompanyData } from '@/core/company/companyContext';
import { useCan } from '@/core/company/permissions';
import { allReads, useRepoQuery } from '@/core/company/useRepoQuery';
import { changedColumns } from '@/core/forms/changedColumns';
import { useOneAtATime } from '@/core/forms/oneAtATime';
import type { PlainMessageId } from '@/core/messages/useT';
import { refusedSave, type SaveResult, useSaveFeedback } from '@/core/settings/useSaveFeedback';
import { TaxRepository, type TaxUsage } from '@/data/company/taxRepository';
import { Perm } from '@/domain/company/permissions';
import { parseTaxPercent, type TaxRateType, taxGroupRows, taxRateRows } from './taxRows';

export type TaxKind = 'rate' | 'group';

/** `id` is null for a new rate or group. */
export type TaxDialog = { readonly id: string | null; readonly name: string } & (
  | { readonly kind: 'rate'; readonly rate: string; readonly type: TaxRateType; readonly exempt: boolean }
  | { readonly kind: 'group'; readonly picked: readonly string[] }
);

/**
 * `exempt` is noted when the user asks to delete, because `kind` is "rate" for the exempt row too
 * and would not tell which table it is in.
 */
export interface TaxDeleteConfirm {
  readonly kind: TaxKind;
  readonly id: string;
  readonly exempt: boolean;
}

/**
 * Looked up first by how the tax is stored, then by what uses it.
 */
const inUse: Readonly<Record<TaxKind, Readonly<Record<TaxUsage, PlainMessageId>>>> = {
  rate: { group: 'taxes_rateInGroup', transaction: 'taxes_rateInTransaction', item: 'taxes_rateInItem' },
  group: { group: 'taxes_rateInGroup', transaction: 'taxes_groupInTransaction', item: 'taxes_groupInItem' },
};

export type TaxSettings = ReturnType<typeof useTaxSettings>;

/**
 * Choices feed both lists: the exempt group becomes a row among the rates, and the other groups
 * become group rows. The group rows are built from the rates as read, not from the rate rows,
 * because those leave out the cess.
 */
function useTaxLists() {
  const { companyId } = useCompanyData();
  const rates = useRepoQuery(TaxRepository.ratesQuery(companyId), TaxRepository.mapRates);
  const choices = useRepoQuery(TaxRepository.choicesQuery(companyId), TaxRepository.mapChoices);
  const members = useRepoQuery(TaxRepository.membersQuery(companyId), TaxRepository.mapMembers);
  return {
    ...allReads(rates, choices, members),
    rates: useMemo(() => taxRateRows(rates.data, choices.data), [rates.data, choices.data]),
    groups: useMemo(
      () => taxGroupRows(choices.data, members.data, rates.data),
      [choices.data, members.data, rates.data],
    ),
  };
}

/** The company's tax rates and groups. Those in use, e.g. by a bill or an item, can be neither changed nor deleted. */
export function useTaxSettings() {
  const { orgId, companyId, repos } = useCompanyData();
  const canManage = useCan(Perm.settingsManage);
  const feedback = useSaveFeedback();
  const { rates, groups, ...read } = useTaxLists();
  const [dialog, setDialog] = useState<TaxDialog | null>(null);
  // The form as it was when opened. Saving compares with it to write only what the user changed.
  // Forms for new taxes do not set it, and `writeOf` reads it only for a tax that has an id.
  const [initialDialog, setInitialDialog] = useState<TaxDialog | null>(null);
  const [confirm, setConfirm] = useState<TaxDeleteConfirm | null>(null);
  const { busy, run } = useOneAtATime();

  // A call made while another is running gives null, so a double tap saves once.
  const attempt = (work: () => Promise<SaveResult | null>) =>
    run(async (): Promise<SaveResult | null> => {
      if (!canManage) return refusedSave('err_noPermission');
      return work().catch((error) => ({ ok: false, error: toUserError(error) }));
    });

  const isExempt = (id: string) => rates.some((rate) => rate.id === id && rate.exempt);

  /**
   * Why the tax cannot be changed or deleted. Checked again before each write, because a bill may have used the tax
   * while the user was editing it.
   */
  async function refusal(kind: TaxKind, id: string): Promise<SaveResult | null> {
    // The tax may have left the lists while its dialog was open, e.g. because it was deleted
    // elsewhere.
    if (![...rates, ...groups].some((row) => row.id === id)) return refusedSave('settings_gone');
    // The exempt row arrives as a rate, but its usage has to be looked up as that of a group.
    const storedAs = isExempt(id) ? 'group' : kind;
    const usage = await repos.tax.usage(storedAs, id);
    // Null means that the tax is free. Callers rely on this to go on.
    return usage && refusedSave(inUse[storedAs][usage]);
  }

  // Finds the id in either list, so the caller need not give the kind. The exempt row has an empty
  // type; "other" fills the field and is not saved, since that row can only be renamed.
  function dialogOf(id: string): TaxDialog | null {
    const rate = rates.find((row) => row.id === id);
    if (rate)
      return { kind: 'rate', id, name: rate.name, rate: rate.percent, type: rate.type || 'other', exempt: rate.exempt };
    const group = groups.find((row) => row.id === id);
    return group ? { kind: 'group', id, name: group.name, picked: group.members.map((member) => member.id) } : null;
  }

  // An unchanged name causes no write.
  const rename = async (id: string, name: string) => {
    if (name !== initialDialog?.name) await repos.tax.renameGroup(id, name);
  };

  /** The write that saves a form, or the message for its first error. */
  function writeOf(dialog: TaxDialog): (() => Promise<unknown>) | PlainMessageId {
    // Nothing is written here. The caller gets a function, so that it can check the usage between
    // validating the form and writing.
    const { id, name } = dialog;
    if (dialog.kind === 'group') {
      if (dialog.picked.length === 0) return 'taxes_pickTaxes';
      const group = { orgId, companyId, name, rateIds: dialog.picked };
      if (!id) return () => repos.tax.createGroup(group);
      // Sorting makes the order of picking irrelevant: b, a and a, b both give "a,b". With the
      // same rates only the name is written, and the members stay as they are stored, even if
      // another device has changed them meanwhile.
      const sameRates =
        initialDialog?.kind === 'group' && `${[...initialDialog.picked].sort()}` === `${[...dialog.picked].sort()}`;
      return () => (sameRates ? rename(id, name) : repos.tax.updateGroup(id, group));
    }
    // Must come before the percentage is parsed: the exempt row is a group and has no percentage
    // to store.
    if (id && dialog.exempt) return () => rename(id, name);
    const percent = parseTaxPercent(dialog.rate);
    if (!percent) return 'taxes_rateInvalid';
    const rate = { name, component: dialog.type, percent };
    if (!id) return () => repos.tax.createRate({ orgId, companyId, ...rate });
    // The opened form in the same shape as `rate`, so that the two can be compared column by
    // column. If only the name differs, a percentage changed on another device is kept.
    const initialRate = initialDialog?.kind === 'rate' && {
      name: initialDialog.name,
      component: initialDialog.type,
      percent: parseTaxPercent(initialDialog.rate) ?? percent,
    };
    return () =>
      repos.tax.updateRate(id, initialRate ? changedColumns(initialRate, rate, [['component', 'percent']]) : rate);
  }

  async function save(): Promise<SaveResult> {
    if (!dialog?.name.trim()) return refusedSave('taxes_nameRequired');
    // Passes the tax's own id, which is null for a new one, so that keeping its name is not taken
    // for a duplicate.
    if (await repos.tax.nameTaken(companyId, dialog.name, dialog.id)) return refusedSave('taxes_nameExists');
    const write = writeOf(dialog);
    if (typeof write === 'string') return refusedSave(write);
    // A new tax has no id and cannot be in use, so it goes straight to the write. For a saved one,
    // a refusal stops the write and the form stays open with what the user typed.
    const result = (dialog.id && (await refusal(dialog.kind, dialog.id))) || (await feedback(write));
    if (!result.ok) return result;
    setDialog(null);
    return { ok: true, message: dialog.kind === 'group' ? 'taxes_groupSaved' : 'taxes_rateSaved' };
  }

  async function confirmDelete(): Promise<SaveResult | null> {
    if (!confirm) return null;
    const { kind, id, exempt } = confirm;
    // Closes the confirmation before the check, so it is also gone when the deletion is refused.
    setConfirm(null);
    const remove = () => (kind === 'group' || exempt ? repos.tax.deleteGroup(id) : repos.tax.deleteRate(id));
    return (await refusal(kind, id)) ?? feedback(remove);
  }

  // Opens the dialog only if nothing uses the tax; otherwise the caller gets the reason to show.
  const ifUnused = (kind: TaxKind, id: string, open: () => void) =>
    attempt(async () => {
      const refused = await refusal(kind, id);
      if (!refused) open();
      return refused;
    });

  // Both start out alike. Typing then replaces only `dialog`, through `setDialog`.
  function openEdit(id: string) {
    setInitialDialog(dialogOf(id));
    setDialog(dialogOf(id));
  }

  return {
    ...read,
    canManage,
    busy,
    rates,
    groups,
    groupRateChoices: rates.filter(({ exempt }) => !exempt),
    dialog,
    setDialog,
    closeDialog: () => setDialog(null),
    confirm,
    // Adding skips `attempt`, as an empty form has no usage to check. The permission is checked on
    // saving.
    openAddRate: () => setDialog({ kind: 'rate', id: null, name: '', rate: '', type: 'other', exempt: false }),
    openAddGroup: () => setDialog({ kind: 'group', id: null, name: '', picked: [] }),
    openEdit: (kind: TaxKind, id: string) => ifUnused(kind, id, () => openEdit(id)),
    save: () => attempt(save),
    askDelete: (kind: TaxKind, id: string) => ifUnused(kind, id, () => setConfirm({ kind, id, exempt: isExempt(id) })),
    cancelDelete: () => setConfirm(null),
    confirmDelete: () => attempt(confirmDelete),
  };
}
