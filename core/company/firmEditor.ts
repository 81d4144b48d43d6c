import { useRef, useState } from 'react';
import type { FirmInput, FirmRecord } from '@/data/company/firmRepository';
import { firmBusinessTypes, firmLimits } from '@/domain/company/firmValidation';
import { Perm } from '@/domain/company/permissions';
import { gstStates } from '@/domain/gst/stateCodes';
import { toUserError, type UserError } from '../api/userError';
import { changedColumns } from '../forms/changedColumns';
import { changeControl, noControlChanges } from '../forms/controlChanges';
import { useOneAtATime } from '../forms/oneAtATime';
import { typedGstin } from '../forms/typedGstin';
import { useCompanyData } from './companyContext';
import { firmBusinessTypeLabel, firmErrors, firmInputOf, gstinChange } from './firms';
import { useCan } from './permissions';

const blank: FirmInput = {
  name: '',
  gstin: '',
  phone: '',
  email: '',
  address: '',
  pincode: '',
  stateCode: '',
  description: '',
  businessType: 'none',
  businessCategory: '',
};

/** The collapsible fields that can have errors, named as in `firmErrors`. */
const furtherFields = ['pincode', 'state', 'description', 'business_type'];

export function withFirmField(values: FirmInput, field: keyof FirmInput, value: string): FirmInput {
  return { ...values, ...(field === 'gstin' ? typedGstin(value) : { [field]: value }) };
}

interface Editing {
  /** Null for a new firm. */
  readonly firmId: string | null;
  readonly initial: FirmInput;
}

const businessTypes = firmBusinessTypes.map((type) => ({ value: type, label: firmBusinessTypeLabel(type) }));

/** The form for a new or existing firm. */
export function useFirmEditor() {
  const { orgId, companyId, repos } = useCompanyData();
  const canManage = useCan(Perm.companyManage);
  const [editing, setEditing] = useState<Editing | null>(null);
  const [{ form: values }, setTyped] = useState({ form: blank, controlChanges: noControlChanges<FirmInput>() });
  const [moreOpen, setMoreOpen] = useState(false);
  const [tried, setTried] = useState(false);
  const [asking, setAsking] = useState(false);
  const [saveError, setSaveError] = useState<UserError | null>(null);
  const { busy, run } = useOneAtATime();
  // The `editing` state that was saved last. While the sheet slides out, a second press must not save it again.
  const saved = useRef<Editing | null>(null);
  const errors = firmErrors(values);
  const firmId = editing?.firmId ?? null;
  const change = gstinChange(editing?.initial.gstin ?? '', values.gstin);

  function open(next: Editing) {
    setEditing(next);
    setTyped({ form: next.initial, controlChanges: noControlChanges() });
    setMoreOpen(next.firmId === null);
    setTried(false);
    setAsking(false);
    setSaveError(null);
  }
  const close = () => setEditing(null);

  async function write({ initial }: Editing) {
    if (firmId === null) return repos.firms.createFirm({ orgId, companyId, ...values });
    // Without a GSTIN, a new state is written alone. Writing the empty GSTIN as well could overwrite one that another
    // device has entered meanwhile.
    const together = initial.gstin || values.gstin ? (['gstin', 'stateCode'] as const) : [];
    await repos.firms.updateFirm(firmId, changedColumns(initial, values, [together]));
    return firmId;
  }

  /** Asks for confirmation before a GSTIN is removed, unless `isConfirmed` is true. */
  async function save(isConfirmed = false) {
    if (!editing || editing === saved.current || !canManage) return { ok: false } as const;
    setTried(true);
    if (errors.size > 0) {
      if (furtherFields.some((field) => errors.has(field))) setMoreOpen(true);
      return { ok: false } as const;
    }
    setAsking(change === 'removed' && !isConfirmed);
    if (change === 'removed' && !isConfirmed) return { ok: false } as const;
    setSaveError(null);
    try {
      const id = await run(() => write(editing));
      if (id === null) return { ok: false } as const;
      saved.current = editing;
      close();
      return { ok: true, message: firmId === null ? 'firm_added' : 'firm_updated', firmId: id } as const;
    } catch (error) {
      setSaveError(toUserError(error));
      return { ok: false } as const;
    }
  }

  const isNew = firmId === null;
  const changed = JSON.stringify(values) !== JSON.stringify(editing?.initial);
  return {
    isOpen: editing !== null,
    kind: isNew ? 'create' : 'edit',
    firmId,
    title: isNew ? 'firm_addTitle' : 'firm_editTitle',
    values,
    set: (field: keyof FirmInput, value: string) =>
      setTyped((last) =>
        changeControl(last.controlChanges, last.form, field, (former) => withFirmField(former, field, value)),
      ),
    moreOpen,
    toggleMore: () => setMoreOpen(!moreOpen),
    states: gstStates,
    businessTypes,
    limits: firmLimits,
    error: (field: string) => (tried ? (errors.get(field) ?? null) : null),
    canSave: !busy && canManage && (isNew || changed),
    busy,
    saveError,
    gstinChange: change,
    /** Whether the user is being asked to confirm that the GSTIN is removed. */
    asking,
    cancelAsk: () => setAsking(false),
    openCreate: () => open({ firmId: null, initial: blank }),
    openEdit: (firm: FirmRecord) => open({ firmId: firm.id, initial: firmInputOf(firm) }),
    close,
    save,
  } as const;
}
