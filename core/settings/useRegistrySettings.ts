import { useMemo, useState } from 'react';
import { SettingsRepository } from '@/data/company/settingsRepository';
import { MasterRepository, type Unit } from '@/data/items/masterRepository';
import { Perm } from '@/domain/company/permissions';
import { useCompanyData } from '../company/companyContext';
import { usePermissions } from '../company/permissions';
import { allReads, useRepoQuery } from '../company/useRepoQuery';
import { unitName } from '../messages/gstNames';
import { type PlainMessageId, type T, useT } from '../messages/useT';
import { coerceSettingValue } from './coerceSettingValue';
import { mayChangeSetting, type SettingRowView, settingRows } from './settingRows';
import { useHelpTopics } from './useHelpTopics';
import { refusedSave, type SaveResult, useSaveFeedback } from './useSaveFeedback';

export interface RegistryRow extends SettingRowView {
  /** The values to choose from if a text setting names a record of the company, e.g. a unit. Otherwise null. */
  readonly choices: readonly { readonly value: string; readonly label: string }[] | null;
}

/**
 * Whether the company pays GST under the composition scheme. The service stores this, so it is not in the settings
 * registry.
 */
export interface CompositionSwitch {
  readonly show: boolean;
  readonly on: boolean;
  readonly canEdit: boolean;
  readonly busy: boolean;
  readonly set: (on: boolean) => Promise<SaveResult>;
}

type Question = Readonly<Record<'title' | 'body' | 'yes' | 'no', PlainMessageId>>;

const askedBeforeOff: Readonly<Record<string, Question>> = {
  'godown.enabled': {
    title: 'godown_offConfirmTitle',
    body: 'godown_offConfirmBody',
    yes: 'godown_offConfirmYes',
    no: 'godown_offConfirmNo',
  },
};

function unitChoice(unit: Unit, t: T) {
  const [code, name] = [unit.code, unitName(unit, t)];
  return { value: code, label: name && name !== code ? `${code} · ${name}` : code };
}

/** The settings of one group of the registry. Each change is saved at once. */
export function useRegistrySettings(group: string, composition: CompositionSwitch | null) {
  const t = useT();
  const { orgId, companyId, repos } = useCompanyData();
  const { can } = usePermissions();
  const canManage = can(Perm.settingsManage);
  const canLock = can(Perm.periodsLock);
  const mayChange = (key: string) => mayChangeSetting(key, { canManage, canLock });
  const save = useSaveFeedback();
  const settings = useRepoQuery(SettingsRepository.allQuery(companyId), SettingsRepository.mapAll);
  const units = useRepoQuery(
    group === 'item' ? MasterRepository.unitsQuery(companyId) : null,
    MasterRepository.mapUnits,
  );
  const { help, isLoading: isHelpLoading } = useHelpTopics();
  const [askedKey, setAskedKey] = useState('');
  const isComposition = composition?.on ?? false;

  const rows = useMemo(
    () =>
      settingRows(group, settings.data, { canManage, canLock })
        .filter(({ key }) => isComposition || key !== 'tax.composition_category')
        .map(
          (row): RegistryRow => ({
            ...row,
            choices: row.key === 'item.default_unit' ? units.data.map((unit) => unitChoice(unit, t)) : null,
          }),
        ),
    [group, settings.data, canManage, canLock, isComposition, units.data, t],
  );

  async function set(key: string, raw: unknown): Promise<SaveResult> {
    if (!mayChange(key)) return refusedSave('err_noPermission');
    const value = coerceSettingValue(key, raw);
    if (value === null) return { ok: false, error: { message: 'err_checkFields', detail: `bad value for ${key}` } };
    return save(() => repos.settings.set({ orgId, companyId, key, value }));
  }

  const question = askedBeforeOff[askedKey];
  const cancel = () => setAskedKey('');
  function confirm() {
    cancel();
    return set(askedKey, false);
  }

  const read = allReads(settings, units);
  return {
    ...read,
    isLoading: read.isLoading || isHelpLoading,
    rows,
    canManage,
    /**
     * The setting that the user can change without the right to manage settings, e.g. the lock date for somebody who
     * can lock periods. Null if there is none, or if the user can change all settings.
     */
    onlyRow: canManage ? null : (rows.find(({ key }) => mayChange(key)) ?? null),
    help,
    set,
    /**
     * Saves a changed setting. If the user must confirm the change first, it opens the question and resolves to null.
     */
    async change(key: string, raw: unknown): Promise<SaveResult | null> {
      if (raw !== false || !askedBeforeOff[key]) return set(key, raw);
      setAskedKey(key);
      return null;
    },
    offConfirm: question ? { ...question, confirm, cancel } : null,
    composition: group === 'tax' && composition?.show ? composition : null,
  };
}
