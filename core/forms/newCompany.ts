import { useState } from 'react';
import * as v from 'valibot';
import { validateGstin } from '@/domain/gst/gstin';
import { gstStates, isGstStateCode } from '@/domain/gst/stateCodes';
import type { ApiCompany, GstRegistration } from '../api/companies';
import type { GarvelApi } from '../api/garvelApi';
import { useApi, usePrefs, useSession } from '../app/accessors';
import type { PlainMessageId } from '../messages/useT';
import { mayDropUnsaved } from '../navigation/leaveQuestions';
import { requiredText } from './accountRules';
import { useSchemaForm } from './schemaForm';
import { useSubmission } from './submission';
import { typedGstin } from './typedGstin';

interface Registration {
  readonly value: GstRegistration;
  readonly label: PlainMessageId;
}

export const gstRegistrations: readonly Registration[] = [
  { value: 'regular', label: 'gstReg_regular' },
  { value: 'composition', label: 'gstReg_composition' },
  { value: 'unregistered', label: 'gstReg_unregistered' },
];

interface TaxIdentity {
  readonly gstRegistration: GstRegistration;
  readonly gstin: string;
  readonly stateCode: string;
}

function gstinError({ gstRegistration, gstin, stateCode }: TaxIdentity): PlainMessageId | null {
  if (gstRegistration === 'unregistered') return null;
  if (gstin.trim() === '') return 'err_gstinRequired';
  const problem = validateGstin(gstin.trim(), stateCode);
  if (problem === 'state_mismatch') return 'err_gstinStateMismatch';
  return problem && 'err_gstinInvalid';
}

export const newCompanyRules = v.pipe(
  v.object({
    name: requiredText('err_companyNameRequired'),
    stateCode: v.pipe(v.string(), v.check(isGstStateCode, 'err_stateRequired' satisfies PlainMessageId)),
    gstRegistration: v.picklist(['regular', 'composition', 'unregistered']),
    gstin: v.string(),
  }),
  v.rawCheck(({ dataset, addIssue }) => {
    const message = dataset.typed && gstinError(dataset.value);
    if (!message) return;
    const { gstin } = dataset.value;
    addIssue({
      message,
      path: [{ type: 'object', origin: 'value', input: dataset.value, key: 'gstin', value: gstin }],
    });
  }),
);

type NewCompany = Pick<ApiCompany, 'name' | 'stateCode' | 'gstRegistration' | 'gstin'>;

const identityOf = ({ name, stateCode, gstRegistration, gstin }: NewCompany) =>
  JSON.stringify([name, stateCode, gstRegistration, gstin || null]);

/**
 * Returns a function that creates a company. A repeated request, e.g. after a lost answer, does not create a second
 * company.
 */
function companyMaker(api: GarvelApi) {
  let last: { readonly company: string; readonly id?: string } | null = null;
  return async (wanted: NewCompany): Promise<string> => {
    const company = identityOf(wanted);
    const isRepeated = last?.company === company;
    if (isRepeated && last?.id) return last.id;

    const org = (await api.listOrgs())[0] ?? (await api.createOrg(wanted.name));
    // Looks for the company before creating it again: the first request may have succeeded, although its answer was
    // lost.
    const existing = isRepeated ? await api.listCompanies(org.id) : [];
    last = { company };
    const { id } = existing.find((one) => identityOf(one) === company) ?? (await api.createCompany(org.id, wanted));
    last = { company, id };
    return id;
  };
}

export function useNewCompanyForm(onCreated: () => void) {
  const api = useApi();
  const refreshMe = useSession((session) => session.refreshMe);
  const setCurrentCompany = usePrefs((prefs) => prefs.setCurrentCompany);
  const form = useSchemaForm(newCompanyRules, { name: '', stateCode: '33', gstRegistration: 'regular', gstin: '' });
  const { busy, error, run } = useSubmission();
  const [createCompany] = useState(() => companyMaker(api));

  return {
    form,
    states: gstStates,
    registrations: gstRegistrations,
    busy,
    error,
    setGstin: (text: string) => form.changeControl('gstin', (typed) => ({ ...typed, ...typedGstin(text) })),
    async submit() {
      const company = form.validate();
      if (!company || !(await mayDropUnsaved())) return;
      const { name, stateCode, gstRegistration } = company;
      const gstin = gstRegistration === 'unregistered' ? undefined : company.gstin.trim().toUpperCase();
      const create = async () => {
        const id = await createCompany({ name, stateCode, gstRegistration, gstin });
        await refreshMe();
        return id;
      };
      await run(create, (id) => {
        setCurrentCompany(id);
        onCreated();
      });
    },
  };
}
