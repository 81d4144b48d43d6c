import { useMemo } from 'react';
import { type FirmInput, type FirmRecord, FirmRepository } from '@/data/company/firmRepository';
import { SettingsRepository } from '@/data/company/settingsRepository';
import { type FirmBusinessType, type FirmProblemCode, validateFirm } from '@/domain/company/firmValidation';
import { Perm } from '@/domain/company/permissions';
import { validateGstin } from '@/domain/gst/gstin';
import { toUserError } from '../api/userError';
import { usePrefs } from '../app/accessors';
import type { PlainMessageId } from '../messages/useT';
import { useCompanyData } from './companyContext';
import { useCan } from './permissions';
import { type ReadState, useRepoQuery } from './useRepoQuery';

/**
 * The default firm for new records. `inEffect` is this device's choice if Multi Firm is on, or else the company's
 * default.
 */
interface FirmInEffect {
  readonly companyDefault: FirmRecord | null;
  readonly inEffect: FirmRecord | null;
  /** "all" if `inEffect` is the company's default, otherwise "device". Null if `inEffect` is null. */
  readonly scope: 'device' | 'all' | null;
}

export function firmDefaultInEffect(firms: readonly FirmRecord[], deviceFirmId?: string | null): FirmInEffect {
  const companyDefault = firms.find((firm) => firm.isDefault) ?? null;
  const inEffect = firms.find((firm) => firm.id === deviceFirmId) ?? companyDefault;
  return { companyDefault, inEffect, scope: inEffect && (inEffect === companyDefault ? 'all' : 'device') };
}

const none: readonly FirmRecord[] = [];

export function useFirms(): FirmInEffect & ReadState & { readonly firms: readonly FirmRecord[] } {
  const { companyId } = useCompanyData();
  const settings = useRepoQuery(SettingsRepository.allQuery(companyId), SettingsRepository.mapAll);
  const chosenFirmId = usePrefs((prefs) => prefs.deviceDefaultFirms[companyId]);
  // With Multi Firm off, nobody could see or change the device's own firm.
  const deviceFirmId = settings.data[MULTI_FIRM] === true ? chosenFirmId : null;
  const {
    data: firms,
    error,
    retry,
    ...read
  } = useRepoQuery(FirmRepository.firmsQuery(companyId), FirmRepository.mapFirms);
  const isLoading = read.isLoading || settings.isLoading;
  return useMemo(() => {
    // No firm is in effect until the settings are read. Otherwise, a form that opens meanwhile would get the company's
    // default firm, although this device has its own.
    const inEffect = firmDefaultInEffect(isLoading ? none : firms, deviceFirmId);
    return { firms, isLoading, error, retry, ...inEffect };
  }, [firms, isLoading, error, retry, deviceFirmId]);
}

export const MULTI_FIRM = 'general.multi_firm';

/** Whether billing under several firms is switched on. */
export function useMultiFirm(): boolean {
  const { companyId } = useCompanyData();
  return useRepoQuery(SettingsRepository.allQuery(companyId), SettingsRepository.mapAll).data[MULTI_FIRM] === true;
}

export const firmErrorIds: Readonly<Partial<Record<FirmProblemCode, PlainMessageId>>> = {
  name_required: 'firm_err_name',
  name_too_long: 'firm_err_nameLong',
  gstin_invalid: 'partyError_gstin_invalid',
  gstin_state_mismatch: 'err_gstinStateMismatch',
  phone_too_long: 'firm_err_phoneLong',
  email_invalid: 'partyError_email_invalid',
  pincode_invalid: 'partyError_pincode_invalid',
  state_invalid: 'err_stateRequired',
  description_too_long: 'firm_err_descriptionLong',
  business_type_invalid: 'firm_err_businessType',
};

/** The errors in a firm's profile: the first one of each field. */
export function firmErrors(input: FirmInput): ReadonlyMap<string, PlainMessageId> {
  const problems = validateFirm(input).map(
    ({ code, field }) => [field, firmErrorIds[code] ?? 'err_checkFields'] as const,
  );
  return new Map(problems.reverse());
}

/**
 * Whether the user has added or removed a firm's GSTIN, which can change the GST on the firm's new bills. Returns null
 * if neither happened, or if the added GSTIN is invalid.
 */
export function gstinChange(stored: string, typed: string): 'added' | 'removed' | null {
  const [hadGstin, hasGstin] = [stored !== '', typed.trim() !== ''];
  if (hadGstin === hasGstin) return null;
  if (hadGstin) return 'removed';
  return validateGstin(typed) ? null : 'added';
}

export const firmBusinessTypeLabel = (type: FirmBusinessType): PlainMessageId => `firm_type_${type}`;

export function firmInputOf(firm: FirmInput): FirmInput {
  const { name, gstin, phone, email, address, pincode, stateCode, description, businessType, businessCategory } = firm;
  return { name, gstin, phone, email, address, pincode, stateCode, description, businessType, businessCategory };
}

/**
 * The name and contact details of the company's default firm, for the print settings. Each field is saved on its own.
 */
export function useDefaultFirmHeader() {
  const { repos } = useCompanyData();
  const { companyDefault: firm } = useFirms();
  const canManage = useCan(Perm.companyManage);

  async function save(field: 'name' | 'address' | 'email' | 'phone', text: string) {
    if (!canManage) return { ok: false, error: 'rejectionReason_permission_denied' } as const;
    if (!firm) return { ok: false, error: 'err_checkFields' } as const;
    const error = firmErrors({ ...firmInputOf(firm), [field]: text }).get(field);
    if (error) return { ok: false, error } as const;
    try {
      if (firm[field] !== text.trim()) await repos.firms.updateFirm(firm.id, { [field]: text });
    } catch (failure) {
      return { ok: false, error: toUserError(failure).message } as const;
    }
    return { ok: true } as const;
  }

  return { firm, canManage, save };
}
