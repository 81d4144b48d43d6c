import { useState } from 'react';
import { type CustomFieldDef, MasterRepository } from '@/data/items/masterRepository';
import { readQuery } from '@/data/store/readQuery';
import { Perm } from '@/domain/company/permissions';
import { useCompanyData } from '../company/companyContext';
import { useCan } from '../company/permissions';
import { useRecordQuery } from '../company/useRepoQuery';
import { changedColumns } from '../forms/changedColumns';
import { useOneAtATime } from '../forms/oneAtATime';
import { useSchemaForm } from '../forms/schemaForm';
import { useLayoutClass } from '../theme/accessors';
import {
  addOption,
  asCustomFieldKind,
  type CustomFieldDraft,
  type CustomFieldEntity,
  cleanOptions,
  customFieldDraftOf,
  customFieldKey,
  customFieldSchema,
  customFieldTypeInfo,
  customFieldTypes,
  emptyCustomField,
} from './customFields';
import { refusedSave, type SaveResult, useSaveFeedback } from './useSaveFeedback';

const TABLE = 'custom_field_defs';

const types = customFieldTypes.map((id) => ({ id, ...customFieldTypeInfo[id] }));

const fieldColumns = ({ label, required, showOnPrint, section }: CustomFieldDraft, entity: CustomFieldEntity) => ({
  label,
  required: Number(required),
  show_on_print: Number(showOnPrint),
  ...(entity === 'invoice' && { section }),
});

/** Saves a custom field. `field` is null for a new one. */
type Store = (draft: CustomFieldDraft, field: CustomFieldDef | null) => Promise<SaveResult>;

export type CustomFieldEditor = ReturnType<typeof useCustomFieldEditor>['editor'];

function useCustomFieldEditor(store: Store) {
  const form = useSchemaForm(customFieldSchema, emptyCustomField);
  const [editing, setEditing] = useState<{ field: CustomFieldDef | null } | null>(null);
  const [optionDraft, setOptionDraft] = useState('');
  const [asking, setAsking] = useState(false);
  const { busy, run } = useOneAtATime();
  const field = editing?.field ?? null;
  const isDirty = editing !== null && (form.isDirty || optionDraft.trim() !== '');

  function begin(field: CustomFieldDef | null) {
    form.reset(field ? customFieldDraftOf(field) : emptyCustomField);
    setOptionDraft('');
    setEditing({ field });
  }
  function close() {
    setAsking(false);
    setEditing(null);
  }
  function commitDraft() {
    if (!optionDraft.trim()) return;
    form.set('options', addOption(form.values.options, optionDraft));
    setOptionDraft('');
  }
  async function save(): Promise<SaveResult | null> {
    commitDraft();
    const draft = form.validate();
    if (!draft) return null;
    const result = await store(draft, field);
    if (!result.ok) return result;
    close();
    return result.message === 'settings_saved' ? { ok: true, message: 'cf_saved' } : result;
  }

  const editor = {
    open: editing !== null,
    mode: field ? 'edit' : 'new',
    field,
    presentation: useLayoutClass() === 'compact' ? 'page' : 'dialog',
    form,
    typeLocked: field !== null,
    optionDraft,
    setOptionDraft,
    commitDraft,
    removeOption: (position: number) =>
      form.set(
        'options',
        form.values.options.filter((_, at) => at !== position),
      ),
    busy,
    /** Resolves to null if the input is invalid or a save is already running. The form shows errors in the input. */
    save: () => run(save),
    close,
    requestClose: () => (isDirty ? setAsking(true) : close()),
    isDirty,
    confirm: { open: asking, name: form.values.label.trim(), keep: () => setAsking(false), discard: close },
  } as const;
  return { editor, begin };
}

/** The custom fields that a company has added to its items, parties or documents. */
export function useCustomFieldsSettings(entity: CustomFieldEntity = 'item') {
  const { db, orgId, companyId, repos } = useCompanyData();
  const canManage = useCan(Perm.settingsManage);
  const feedback = useSaveFeedback();
  const query = MasterRepository.customFieldsQuery({ companyId, entity });
  const { data: fields, isLoading, error, retry } = useRecordQuery(query, MasterRepository.mapCustomFields);

  const write = async (change: () => Promise<unknown>) =>
    canManage ? feedback(change) : refusedSave('err_noPermission');

  const { editor, begin } = useCustomFieldEditor(async (draft, field) => {
    const { label, type, required, showOnPrint } = draft;
    if (field && !fields.some(({ id }) => id === field.id)) return refusedSave('settings_gone');
    const isTaken = fields.some(
      (other) => other.id !== field?.id && other.label.trim().toLowerCase() === label.toLowerCase(),
    );
    if (isTaken) return refusedSave('cf_err_labelTaken');
    const optionsOf = ({ options: typed }: CustomFieldDraft) => (type === 'select' ? cleanOptions(typed) : []);
    const sectionColumn = entity === 'invoice' && { section: draft.section };
    if (field) {
      const filled = customFieldDraftOf(field);
      const changes = changedColumns(fieldColumns(filled, entity), fieldColumns(draft, entity));
      const options = { filled: optionsOf(filled), typed: optionsOf(draft) };
      return write(() => repos.masters.updateCustomField(field.id, changes, options));
    }
    const key = customFieldKey(
      label,
      fields.map((other) => other.key),
    );
    const sortOrder = Math.max(0, ...fields.map((other) => other.sortOrder)) + 1;
    const newField = {
      entity,
      key,
      label,
      type,
      options: optionsOf(draft),
      required,
      showOnPrint,
      sortOrder,
      ...sectionColumn,
    };
    return write(() => repos.masters.createCustomField({ orgId, companyId, ...newField }));
  });

  return {
    fields,
    isLoading,
    error,
    retry,
    canManage,
    types,
    typeInfo: (stored: string) => customFieldTypeInfo[asCustomFieldKind(stored)],
    openNew: () => begin(null),
    openEdit: (field: CustomFieldDef) => begin(field),
    /** The number of records that have a value in this field. They would no longer show it if the field is removed. */
    filledCount: (field: CustomFieldDef) =>
      readQuery(db, MasterRepository.filledCountQuery(field), MasterRepository.mapFilledCount),
    /** Records keep their values of a removed field, and show them again after `undo`. */
    remove: async ({ id }: CustomFieldDef) => ({
      ...(await write(() => repos.masters.softDelete(TABLE, id))),
      undo: () => write(() => repos.masters.update(TABLE, id, { deleted_at: null })),
    }),
    editor,
  };
}
