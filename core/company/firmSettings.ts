import { useState } from 'react';
import type { FirmRecord } from '@/data/company/firmRepository';
import { Perm } from '@/domain/company/permissions';
import { toUserError, type UserError } from '../api/userError';
import { usePrefs } from '../app/accessors';
import { useSaveFeedback } from '../settings/useSaveFeedback';
import { useCompanyData } from './companyContext';
import { useFirmEditor } from './firmEditor';
import { MULTI_FIRM, useFirms, useMultiFirm } from './firms';
import { useCan } from './permissions';

const denied = {
  ok: false,
  error: { message: 'rejectionReason_permission_denied', detail: null } satisfies UserError,
} as const;

/** The settings page for firms, e.g. for adding a firm or choosing the default firm. */
export function useFirmSettings() {
  const { orgId, companyId, repos } = useCompanyData();
  const { firms, isLoading, error, retry, companyDefault, inEffect, scope: scopeInEffect } = useFirms();
  const multiFirm = useMultiFirm();
  const canManage = useCan(Perm.companyManage);
  const setDeviceDefaultFirm = usePrefs((prefs) => prefs.setDeviceDefaultFirm);
  const [asking, setAsking] = useState<FirmRecord | null>(null);
  const save = useSaveFeedback();
  const editor = useFirmEditor();

  async function setMultiFirm(on: boolean) {
    if (!canManage) return denied;
    return save(() => repos.settings.set({ orgId, companyId, key: MULTI_FIRM, value: on }));
  }

  function pick(firm: FirmRecord): 'disabled' | 'same' | 'ask' {
    if (!multiFirm) return 'disabled';
    if (firm.id === inEffect?.id) return 'same';
    setAsking(firm);
    return 'ask';
  }

  async function setDefault(firm: FirmRecord, scope: 'all' | 'device') {
    if (scope === 'all' && !canManage) return denied;
    const isCompanyDefault = firm.id === companyDefault?.id;
    try {
      if (scope === 'all' && !isCompanyDefault) await repos.firms.setCompanyDefault(companyId, firm.id);
    } catch (error) {
      return { ok: false, error: toUserError(error) } as const;
    }
    setDeviceDefaultFirm(companyId, scope === 'all' || isCompanyDefault ? null : firm.id);
    setAsking(null);
    const message = scope === 'all' ? 'firm_defaultAllToast' : 'firm_defaultDeviceToast';
    return { ok: true, message, name: firm.name } as const;
  }

  return {
    isLoading,
    error,
    retry,
    canManage,
    multiFirm,
    setMultiFirm,
    canAdd: multiFirm && canManage,
    rows: firms.map((firm) => {
      const selected = firm.id === inEffect?.id;
      return { firm, selected, badge: selected ? scopeInEffect : null };
    }),
    companyDefault,
    inEffect,
    pick,
    asking,
    cancelAsk: () => setAsking(null),
    setDefault,
    editor,
  } as const;
}
