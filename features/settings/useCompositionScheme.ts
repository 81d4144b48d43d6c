import { useState } from 'react';
import { toUserError } from '@/core/api/userError';
import { useApi } from '@/core/app/accessors';
import { useCompanyData } from '@/core/company/companyContext';
import { useFirms } from '@/core/company/firms';
import { useCan } from '@/core/company/permissions';
import type { CompositionSwitch } from '@/core/settings/useRegistrySettings';
import { refusedSave } from '@/core/settings/useSaveFeedback';
import { Perm } from '@/domain/company/permissions';
import { useSaleSettings } from '../shared/documents/saleSettings';

const saved = { ok: true, message: 'settings_compositionSaved' } as const;

/**
 * The switch for the composition scheme. It applies to the whole company, and is shown if GST is switched on and one of
 * the firms is registered for GST.
 */
export function useCompositionScheme(): CompositionSwitch {
  const api = useApi();
  const { companyId } = useCompanyData();
  const canEdit = useCan(Perm.companyManage);
  const { gst } = useSaleSettings();
  const registered = useFirms().firms.filter(({ gstRegistration }) => gstRegistration !== 'unregistered');
  // The switch is only on if all registered firms use the scheme. If one of them still charges GST, the user must be
  // able to switch the scheme on.
  const synced = registered.length > 0 && registered.every(({ gstRegistration }) => gstRegistration === 'composition');
  const [busy, setBusy] = useState(false);
  // The change that the user has just made. It is shown until a sync has updated the firms on this device.
  const [changed, setChanged] = useState<{ from: boolean; to: boolean } | null>(null);
  if (changed && changed.from !== synced) setChanged(null);
  const isOn = changed?.to ?? synced;

  return {
    show: gst && registered.length > 0,
    on: isOn,
    canEdit,
    busy,
    async set(on) {
      if (!canEdit) return refusedSave('err_noPermission');
      if (on === isOn) return saved;
      setBusy(true);
      try {
        await api.updateCompany(companyId, { gstRegistration: on ? 'composition' : 'regular' });
        setChanged({ from: synced, to: on });
        return saved;
      } catch (error) {
        return { ok: false, error: toUserError(error) };
      } finally {
        setBusy(false);
      }
    },
  };
}
