import { useState } from 'react';
import { useCompanyData } from '@/core/company/companyContext';
import { useCan } from '@/core/company/permissions';
import { Perm } from '@/domain/company/permissions';
import { useAction } from '../../shared/editing/useAction';
import { usePartySettings } from '../partySettings';
import { loyaltyKeys } from './loyaltyRules';

/** Switches the loyalty programme off. Its rules and all points are kept. The setup can switch it on again. */
export function useLoyaltySettings() {
  const { orgId, companyId, repos } = useCompanyData();
  const { loyaltyOn, read } = usePartySettings();
  const canSetup = useCan(Perm.settingsManage);
  const [open, setOpen] = useState(false);
  const { run, busy } = useAction(async () => {
    if (!canSetup) return;
    await repos.settings.set({ orgId, companyId, key: loyaltyKeys.enabled, value: false });
    setOpen(false);
  });
  return {
    ...read,
    active: loyaltyOn,
    canSetup,
    turnOff: { open, busy, ask: () => setOpen(canSetup), cancel: () => setOpen(false), confirm: run },
  };
}
