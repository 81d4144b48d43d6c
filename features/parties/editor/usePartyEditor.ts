import { useMemo, useState } from 'react';
import { toUserError, type UserError } from '@/core/api/userError';
import { useCompanyData } from '@/core/company/companyContext';
import { useCan } from '@/core/company/permissions';
import { allReads, useRepoQuery } from '@/core/company/useRepoQuery';
import { type PlainMessageId, useT } from '@/core/messages/useT';
import { useInFront } from '@/core/navigation/inFront';
import { PartyRepository } from '@/data/parties/partyRepository';
import { RecordGoneError } from '@/data/store/liveRow';
import { Perm } from '@/domain/company/permissions';
import { hasGstin } from '@/domain/gst/buyer';
import { stateFromGstin } from '@/domain/gst/gstin';
import { gstStates } from '@/domain/gst/stateCodes';
import { customKey } from '../../shared/customFields/customValues';
import { useCustomFieldDefs } from '../../shared/customFields/useCustomFields';
import { afterCommit } from '../../shared/editing/afterCommit';
import { openingLocked, useOpeningLock } from '../../shared/editing/openingLock';
import { refusal, type SaveRefusal, type SaveResult } from '../../shared/editing/saveResult';
import { type ActionResult, showResult, useAction } from '../../shared/editing/useAction';
import { useEditorExit } from '../../shared/editing/useEditorExit';
import { useForm } from '../../shared/editing/useForm';
import { useHelpTexts } from '../../shared/editing/useHelpTexts';
import { useSave } from '../../shared/editing/useSave';
import { failedWrite } from '../failedWrite';
import { gstTypeOptions, partyKindOptions } from '../partyLabels';
import { usePartySettings } from '../partySettings';
import type { PartyEditorTarget } from './partyEditorTabs';
import { canAddShipping, partyEdits } from './partyEdits';
import { type PartyField, partyFieldMeta } from './partyFieldMeta';
import { blankPartyForm, openingSidesFor, type PartyForm } from './partyForm';
import { type PartyErrorKey, partySaveErrors } from './partyFormCheck';
import { partyChanges, partyOpeningInput } from './partyFormSave';
import { useDuplicateWarning } from './useDuplicateWarning';
import { useStoredPartyForm } from './useStoredPartyForm';

interface PartyEditorCallbacks {
  readonly onClose: () => void;
  /** `andNew` is true after "Save & new": the editor stays open with a new form. */
  readonly onSaved?: (id: string, andNew: boolean) => void;
}

/** The result of adding a group from within the party form. */
type GroupResult = ActionResult & { readonly id?: string };

export type PartyEditor = ReturnType<typeof usePartyEditor>;

/** The editor of a stored party or a new one. `target` must not change while it is open. */
export function usePartyEditor(target: PartyEditorTarget, { onClose, onSaved }: PartyEditorCallbacks) {
  const t = useT();
  const { orgId, companyId, repos } = useCompanyData();
  const canSave = useCan(Perm.partiesWrite);
  const { grouping, status, shipping, creditLimit } = usePartySettings();
  const groups = useRepoQuery(grouping ? PartyRepository.groupsQuery(companyId) : null, PartyRepository.mapGroups);
  const customDefs = useCustomFieldDefs('party');
  const helpTexts = useHelpTexts('help.party.');

  const openingLock = useOpeningLock();

  const isNew = target.id === null;
  const stored = useStoredPartyForm(target.id);
  const [blank] = useState(() => blankPartyForm(target));
  const partyForm = useForm<PartyForm, PartyErrorKey>({
    id: target.id ?? '',
    loaded: isNew ? blank : stored.form,
    blank,
    check: (form, filled) => ({
      ...partySaveErrors(form, customDefs.data, { creditLimit }),
      ...openingLocked(partyOpeningInput(filled), partyOpeningInput(form), openingLock),
    }),
  });
  const { form, ready, isDirty, update, changeControl, settle, wasRefused } = partyForm;
  const shippingRefused = form.shipping.some((_, index) => wasRefused(`shipping:${index}`));
  const shown = { group: grouping, status, shipping: shipping || shippingRefused, creditLimit };
  const edits = useMemo(() => partyEdits({ update, changeControl, settle }), [update, changeControl, settle]);
  const openingSides = useMemo(() => openingSidesFor(form.kind), [form.kind]);
  const duplicate = useDuplicateWarning(form.phone, form.gstin, target.id);
  // Asks about unsaved changes only while this page is on top: below another page the question would be invisible and
  // block navigation.
  const exit = useEditorExit(useInFront() && isDirty && !stored.notFound, onClose);

  const [failure, setFailure] = useState<{ readonly of: PartyForm; readonly error: UserError } | null>(null);
  const saving = useSave(target.id);

  function refused(): PlainMessageId | null {
    if (!canSave) return 'rejectionReason_permission_denied';
    if (stored.notFound) return 'parties_notFound';
    return ready ? partyForm.attempt() : 'parties_saveFailed';
  }

  async function write(id: string | null): Promise<SaveResult> {
    const message = refused();
    if (message) return refusal(message);
    setFailure(null);
    const changes = partyChanges(id === null ? null : partyForm.baseline, form, customDefs.data, shown);
    return { ok: true, id: await repos.parties.save({ orgId, companyId, id, ...changes }) };
  }

  function failed(thrown: unknown): SaveRefusal {
    const { detail } = toUserError(thrown);
    const error =
      thrown instanceof RecordGoneError
        ? ({ message: 'parties_notFound', detail: null } as const)
        : ({ message: 'parties_saveFailed', detail } as const);
    setFailure({ of: form, error });
    return { ok: false, ...error };
  }

  async function save(andNew: boolean): Promise<SaveResult> {
    const startsAnother = andNew && isNew;
    const after = ({ id }: { readonly id: string }) => {
      if (startsAnother) {
        saving.startAnother();
        partyForm.reset(blankPartyForm({ kind: form.kind, name: target.name }));
      } else partyForm.saved();
      return afterCommit({ tell: () => onSaved?.(id, startsAnother), leave: () => startsAnother || exit.leave() });
    };
    const result = await saving.run({ write, after, failed });
    showResult(t, result);
    return result;
  }

  const quickGroup = useAction(async (name: string): Promise<GroupResult> => {
    try {
      const id =
        (await repos.parties.groupNamed(companyId, name)) ??
        (await repos.parties.createGroup({ orgId, companyId, name }));
      edits.set('groupId', id);
      return { ok: true, id };
    } catch (error) {
      return failedWrite('save group', error);
    }
  });

  const name = form.name.trim();
  const error = (key: PartyErrorKey) => partyForm.errorOf(key) ?? null;
  const registered = hasGstin(form.gstType);
  return {
    ...edits,
    shipping: { ...edits.shipping, canAdd: canAddShipping(form) },
    ready,
    notFound: stored.notFound,
    /** Loading state and error of the stored party, which fills the form. */
    read: stored.read,
    /** Loading state and error of the groups and custom fields that the form offers. */
    choicesRead: allReads(groups, customDefs),
    canSave,
    isNew,
    title: isNew ? t('parties_new') : name || partyForm.baseline.name,
    subtitle: isNew ? null : t('parties_edit'),
    revision: partyForm.revision,
    values: form,
    touch: partyForm.leave,
    error,
    customError: (fieldId: string) => error(customKey(fieldId)),
    help: (field: PartyField) => helpTexts.get(partyFieldMeta[field].topic) || t(partyFieldMeta[field].help),
    labels: partyFieldMeta,
    registered,
    show: {
      ...shown,
      billingDetailed: form.billingDetailed || wasRefused('billingPincode'),
      gstin: registered || wasRefused('gstin'),
      state: form.gstType !== 'overseas',
      stateLocked: registered && stateFromGstin(form.gstin) !== null,
      creditLimitAmount: creditLimit && form.creditLimitOn,
      customFields: customDefs.data.length > 0,
    },
    kindOptions: partyKindOptions,
    gstTypeOptions,
    states: gstStates,
    openingSides,
    groups: groups.data,
    /** Selects the group with this name for the party. Adds the group if it does not exist. */
    async createGroup(groupName: string): Promise<string | null> {
      const result: GroupResult | null = canSave && groupName.trim() ? await quickGroup.run(groupName) : null;
      return result?.id ?? null;
    },
    creatingGroup: quickGroup.busy,
    customDefs: customDefs.data,
    duplicate,
    isDirty,
    saving: saving.busy,
    refusals: saving.refusals,
    saveError: failure?.of === form ? failure.error : null,
    save: () => save(false),
    saveAndNew: () => save(true),
    requestClose: exit.back,
    confirm: {
      open: exit.asking,
      name: name || t('parties_new'),
      cancel: exit.keepEditing,
      discard: () => exit.leave(),
      save() {
        exit.keepEditing();
        return save(false);
      },
    },
  };
}
