/*
 * Holds the state of the form that adds or edits a godown: which record is open, the typed values
 * and the last save error. Opening fills the form and sets the mode; saving validates, then hands
 * the values to `branches`, which checks the permission and the name again before it writes.
 * Success closes the form, while a refusal or an error leaves it open with its values.
 */
import { useState } from 'react';
import { toUserError, type UserError } from '@/core/api/userError';
import { type PlainMessageId, useT } from '@/core/messages/useT';
import type { Branch } from '@/data/company/companyRepository';
import { GodownType, godownTypeChoices } from '@/domain/stock/godownValidation';
import { type SaveRefusal, type SaveResult, silentRefusal } from '../../shared/editing/saveResult';
import { showResult } from '../../shared/editing/useAction';
import { useForm } from '../../shared/editing/useForm';
import { useSave } from '../../shared/editing/useSave';
import { blankGodown, type GodownInput, godownErrorIds, godownInputOf, godownTypeLabel } from './godownInput';
import type { useBranches } from './useBranches';

/**
 * The state is null while the form is closed. `godown` is the record as it was when the form
 * opened, and `update` compares the input with it to find the changed columns.
 */
type Mode = { readonly kind: 'create' } | { readonly kind: 'edit'; readonly godown: Branch };

export type GodownEditor = ReturnType<typeof useGodownEditor>;

export function useGodownEditor(branches: ReturnType<typeof useBranches>) {
  const t = useT();
  const [mode, setMode] = useState<Mode | null>(null);
  const [saveError, setSaveError] = useState<UserError | null>(null);
  const edited = mode?.kind === 'edit' ? mode.godown : null;
  const isMain = edited?.isDefault ?? false;
  const saving = useSave(edited?.id ?? null);

  function check(values: GodownInput) {
    const errors: Record<string, PlainMessageId> = {};
    for (const { code, field } of branches.validate(values, isMain)) {
      // Keeps the first problem of each field. The name check below also yields to an earlier one,
      // so an empty name is reported as missing, not as taken.
      errors[field] ??= godownErrorIds[code] ?? 'err_checkFields';
    }
    if (branches.nameTaken(values.name, edited?.id)) errors.name ??= 'err_branchNameTaken';
    return errors;
  }
  const form = useForm<GodownInput, 'type'>({ id: 'godown', loaded: blankGodown, blank: blankGodown, check });

  // Clears what the previous form left behind, so that no old error or save state shows up in the
  // next one.
  function open(next: Mode, values: GodownInput) {
    form.reset(values);
    saving.startAnother();
    setSaveError(null);
    setMode(next);
  }

  async function write(): Promise<SaveResult> {
    const message = form.attempt();
    // Silent, because the fields show their own errors.
    if (message) return { ok: false, message, silent: true };
    setSaveError(null);
    return edited ? branches.update(edited, form.form) : branches.create(form.form);
  }

  function failed(thrown: unknown): SaveRefusal {
    const error = toUserError(thrown);
    // The form shows this error itself, so the result is marked silent to avoid a second message.
    setSaveError(error);
    return { ok: false, ...error, silent: true };
  }

  async function save(): Promise<SaveResult> {
    if (!mode) return silentRefusal;
    const result = await saving.run({ write, failed, after: () => setMode(null) });
    // `edited` still has its value from the render in which the save began, so the message is
    // right even though `after` has already closed the form.
    showResult(t, result.ok ? { ok: true, message: edited ? 'godown_saved' : 'godown_added' } : result);
    return result;
  }

  return {
    mode,
    isOpen: mode !== null,
    title: edited ? 'godown_editTitle' : 'godown_addTitle',
    values: form.form,
    set: form.set,
    typeLocked: isMain,
    typeOptions: (isMain ? [GodownType.main] : godownTypeChoices).map((id) => ({ id, label: godownTypeLabel(id) })),
    error: (field: keyof GodownInput | 'type') => form.errorOf(field) ?? null,
    canSave: !saving.busy && (!edited || form.isDirty),
    busy: saving.busy,
    refusals: saving.refusals,
    saveError,
    openCreate: () => open({ kind: 'create' }, blankGodown),
    openEdit: (godown: Branch) => open({ kind: 'edit', godown }, godownInputOf(godown)),
    close: () => setMode(null),
    save,
  } as const;
}
