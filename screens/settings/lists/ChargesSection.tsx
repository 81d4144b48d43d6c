import { useState } from 'react';
import { type T, useT } from '@/core/messages/useT';
import { useAdditionalChargesSettings } from '@/features/documents/settings/useAdditionalChargesSettings';
import type { AdditionalCharge } from '@/features/shared/documents/charges';
import { Button } from '@/ui/controls/Button';
import { Loading, ReadFailed } from '@/ui/page/PageStates';
import { Note } from '@/ui/text/Note';
import { Text } from '@/ui/text/Text';
import { EntryRow } from '../blocks/EntryRow';
import { Divided, Group } from '../blocks/Group';
import { SavingSwitch } from '../blocks/SavingSwitch';
import { ChargeSheet, type ChargeSheetProps } from './ChargeSheet';
import { useFailureNotice } from './useFailureNotice';

function chargeCaption({ on, sac, rate }: AdditionalCharge, t: T): string {
  if (!on) return t('charges_off');
  const tax = rate === null ? t('charges_noTax') : t('charges_rateSummary', { rate });
  return sac ? `SAC ${sac} · ${tax}` : tax;
}

export function ChargesSection() {
  const t = useT();
  const withFailureNotice = useFailureNotice();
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
                      save={(on) => withFailureNotice(list.setOn(index, on))}
                    />
                  )
                }
                canManage={canManage}
                onEdit={() => setEditing({ charge })}
                onDelete={() => void withFailureNotice(list.remove(index))}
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
