import { useState } from 'react';
import { type T, useT } from '@/core/messages/useT';
import { useAdditionalChargesSettings } from '@/features/documents/settings/useAdditionalChargesSettings';
import type { AdditionalCharge } from '@/features/shared/documents/charges';
import { Button } from '@/ui/controls/Button';
import { Chip } from '@/ui/controls/Chip';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { Input } from '@/ui/fields/Input';
import { NumberInput } from '@/ui/fields/MoneyInput';
import { SwitchRow } from '@/ui/fields/SwitchRow';
import { Loading, ReadFailed } from '@/ui/page/PageStates';
import { Wrap } from '@/ui/page/Wrap';
import { Note } from '@/ui/text/Note';
import { Text } from '@/ui/text/Text';
import { EntryRow } from '../blocks/EntryRow';
import { Divided, Group } from '../blocks/Group';
import { SavingSheet } from '../blocks/SavingSheet';
import { SavingSwitch } from '../blocks/SavingSwitch';
import { useListEnding } from './useListEnding';

interface ChargeSheetProps {
  readonly list: ReturnType<typeof useAdditionalChargesSettings>;
  /** Null for a new one. */
  readonly charge: AdditionalCharge | null;
  readonly onClose: () => void;
}

function ChargeSheet({ list, charge, onClose }: ChargeSheetProps) {
  const t = useT();
  const ending = useListEnding();
  const [draft, setDraft] = useState<AdditionalCharge>(charge ?? { name: '', sac: '', rate: null, on: true });
  const [lastRate, setLastRate] = useState(charge?.rate ?? list.usualRate);
  // The charge may have a rate that no tax has by now: it must not vanish when another is tapped.
  const rates = [...new Set([...list.rates, ...(charge?.rate ? [charge.rate] : []), lastRate])];
  const change = (changes: Partial<AdditionalCharge>) => setDraft((last) => ({ ...last, ...changes }));
  function setRate(rate: string) {
    setLastRate(rate);
    change({ rate });
  }
  // A sync may move the charge while its sheet is open, or take it away: the save is then refused.
  const index = list.charges.findIndex(({ name }) => name === charge?.name);
  const problem = list.validate(draft, index);
  const sacError = problem === 'charges_err_sac' ? t(problem) : undefined;
  const nameError = problem && !sacError && draft.name.trim() ? t(problem) : undefined;
  const save = () => ending(charge ? list.update(index, draft, charge) : list.add(draft));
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
      <SwitchRow
        label={t('charges_showOnBills')}
        caption={t('helpSale_chargeOn')}
        value={draft.on}
        onChange={(on) => change({ on })}
      />
    </SavingSheet>
  );
}

function chargeCaption({ on, sac, rate }: AdditionalCharge, t: T): string {
  if (!on) return t('charges_off');
  const tax = rate === null ? t('charges_noTax') : t('charges_rateSummary', { rate });
  return sac ? `SAC ${sac} · ${tax}` : tax;
}

export function ChargesSection() {
  const t = useT();
  const ending = useListEnding();
  const list = useAdditionalChargesSettings();
  const [editing, setEditing] = useState<Pick<ChargeSheetProps, 'charge'> | null>(null);
  const { charges, canManage } = list;
  if (list.error) return <ReadFailed {...list} />;
  if (list.isLoading) return <Loading />;
  return (
    <>
      {!list.chargesOn && (
        <Note icon="info" tone="info">
          {t('charges_switchedOff')}
        </Note>
      )}
      {charges.length === 0 ? (
        <Text variant="muted">{t('charges_empty')}</Text>
      ) : (
        <Group>
          <Divided>
            {charges.map((charge, index) => (
              <EntryRow
                key={charge.name}
                name={charge.name}
                right={
                  canManage && (
                    <SavingSwitch
                      label={`${t('charges_showOnBills')}: ${charge.name}`}
                      value={charge.on}
                      save={(on) => ending(list.setOn(index, on))}
                    />
                  )
                }
                canManage={canManage}
                onEdit={() => setEditing({ charge })}
                onDelete={() => void ending(list.remove(index))}
              >
                <Text variant="caption">{chargeCaption(charge, t)}</Text>
              </EntryRow>
            ))}
          </Divided>
        </Group>
      )}
      {canManage && <Button icon="plus" label={t('charges_new')} onPress={() => setEditing({ charge: null })} />}
      {editing && <ChargeSheet list={list} charge={editing.charge} onClose={() => setEditing(null)} />}
    </>
  );
}
