import { useState } from 'react';
import { useT } from '@/core/messages/useT';
import type { useAdditionalChargesSettings } from '@/features/documents/settings/useAdditionalChargesSettings';
import type { AdditionalCharge } from '@/features/shared/documents/charges';
import { Chip } from '@/ui/controls/Chip';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { Input } from '@/ui/fields/Input';
import { NumberInput } from '@/ui/fields/MoneyInput';
import { SwitchRow } from '@/ui/fields/SwitchRow';
import { Wrap } from '@/ui/page/Wrap';
import { SavingSheet } from '../blocks/SavingSheet';
import { useFailureNotice } from './useFailureNotice';

export interface ChargeSheetProps {
  readonly list: ReturnType<typeof useAdditionalChargesSettings>;
  /** Null for a new charge. */
  readonly charge: AdditionalCharge | null;
  /** Hides the switch "Show on new bills", which stays on for a charge that is added from a bill. */
  readonly fromBill?: boolean;
  readonly onClose: () => void;
}

export function ChargeSheet({ list, charge, fromBill = false, onClose }: ChargeSheetProps) {
  const t = useT();
  const withFailureNotice = useFailureNotice();
  const [draft, setDraft] = useState<AdditionalCharge>(charge ?? { name: '', sac: '', rate: list.newRate, on: true });
  const [lastRate, setLastRate] = useState(charge?.rate ?? list.usualRate);
  // Also offers the charge's saved rate, which may no longer be one of the company's tax rates.
  const rates = [...new Set([...list.rates, ...(charge?.rate ? [charge.rate] : []), lastRate])];
  const change = (changes: Partial<AdditionalCharge>) => setDraft((last) => ({ ...last, ...changes }));
  function setRate(rate: string) {
    setLastRate(rate);
    change({ rate });
  }
  // Looks up the charge in each render, because a sync may move or delete it while this sheet is open. If it was
  // deleted, the save is refused.
  const index = list.charges.findIndex(({ name }) => name === charge?.name);
  const problem = list.validate(draft, index);
  const sacError = problem === 'charges_err_sac' ? t(problem) : undefined;
  const nameError = problem && !sacError && draft.name.trim() ? t(problem) : undefined;
  const save = () => withFailureNotice(charge ? list.update(index, draft, charge) : list.add(draft));
  return (
    <SavingSheet title={t(charge ? 'charges_edit' : 'charges_new')} canSave={!problem} save={save} onClose={onClose}>
      <FieldWithHelp required label={t('charges_name')} help={t('helpSale_chargeName')} error={nameError}>
        <Input
          autoFocus
          value={draft.name}
          maxLength={list.limits.name}
          placeholder={t('charges_namePlaceholder')}
          invalid={Boolean(nameError)}
          onChangeText={(name) => change({ name })}
        />
      </FieldWithHelp>
      <FieldWithHelp label={t('charges_sac')} help={t('helpSale_chargeSac')} error={sacError}>
        <NumberInput
          inputMode="numeric"
          value={draft.sac}
          maxLength={8}
          placeholder="9985"
          invalid={Boolean(sacError)}
          onChangeText={(text) => change({ sac: text.replace(/\D/g, '') })}
        />
      </FieldWithHelp>
      <SwitchRow
        label={t('charges_taxOn')}
        caption={t('helpSale_chargeTax')}
        value={draft.rate !== null}
        onChange={(on) => change({ rate: on ? lastRate : null })}
      />
      {draft.rate !== null && (
        <Wrap label={t('charges_rate')}>
          {rates.map((rate) => (
            <Chip
              key={rate}
              radio
              label={t('charges_rateSummary', { rate })}
              on={rate === draft.rate}
              onPress={() => setRate(rate)}
            />
          ))}
        </Wrap>
      )}
      {!fromBill && (
        <SwitchRow
          label={t('charges_showOnBills')}
          caption={t('helpSale_chargeOn')}
          value={draft.on}
          onChange={(on) => change({ on })}
        />
      )}
    </SavingSheet>
  );
}
