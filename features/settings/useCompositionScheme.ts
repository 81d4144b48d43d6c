import { useState } from 'react';
import { toUserError } from '@/core/api/userError';
import { useApi } from '@/core/app/accessors';
import { useCompanyData } from '@/core/company/companyContext';
import { useCan } from '@/core/company/permissions';
import type { CompositionSwitch } from '@/core/settings/useRegistrySettings';
import { refusedSave } from '@/core/settings/useSaveFeedback';
import { Perm } from '@/domain/company/permissions';
import { useSaleSettings } from '../shared/documents/saleSettings';

const saved = { ok: true, message: 'settings_compositionSaved' } as const;

export function useCompositionScheme(): CompositionSwitch {
  const api = useApi();
  const { companyId } = useCompanyData();
  const canEdit = useCan(Perm.companyManage);
  const { gst, registration: synced } = useSaleSettings();
  const [busy, setBusy] = useState(false);
  // The company's row tells of a change only after the next sync.
  const [changed, setChanged] = useState<{ from: string; to: string } | null>(null);
  if (changed && changed.from !== synced) setChanged(null);
  const registration = changed?.to ?? synced;

  return {
    show: gst && registration !== 'unregistered',
    on: registration === 'composition',
    canEdit,
    busy,
    async set(on) {
      if (!canEdit) return refusedSave('err_noPermission');
      const gstRegistration = on ? 'composition' : 'regular';
      if (gstRegistration === registration) return saved;
      setBusy(true);
      try {
        await api.updateCompany(companyId, { gstRegistration });
        setChanged({ from: synced, to: gstRegistration });
        return saved;
      } catch (error) {
        return { ok: false, error: toUserError(error) };
      } finally {
        setBusy(false);
      }
    },
  };
}
