import { useMemo } from 'react';
import { useCan } from '@/core/company/permissions';
import { useT } from '@/core/messages/useT';
import { Perm } from '@/domain/company/permissions';
import { formatIndian } from '@/domain/money/indianFormat';
import { useSaleSettings } from '@/features/shared/documents/saleSettings';
import { nonZero, readAmount } from '@/features/shared/values/parseAmount';
import { DayInput } from '@/ui/fields/DayInput';
import { MoneyInput, NumberInput } from '@/ui/fields/MoneyInput';
import { Section } from '@/ui/page/Section';
import { type PartOfEditor, PartyChoice, PartyTextField } from './PartyFields';

const sideOptions = [
  { id: 'receivable', label: 'parties_toReceive', icon: 'trending-up' },
  { id: 'payable', label: 'parties_toPay', icon: 'trending-down' },
] as const;

const limitOptions = [
  { id: false, label: 'parties_noLimit' },
  { id: true, label: 'parties_customLimit' },
] as const;

export function CreditSection({ editor }: PartOfEditor) {
  const t = useT();
  const { dueDates } = useSaleSettings();
  const maySet = String(useCan(Perm.settingsManage));
  const { show, values, openingSides } = editor;
  const { openingSide } = values;
  // Includes the chosen option even if it does not suit the kind of party. Otherwise no option would look chosen.
  const sides = useMemo(
    () => sideOptions.filter(({ id }) => id === openingSide || openingSides.includes(id)),
    [openingSide, openingSides],
  );
  const owed = nonZero(readAmount(values.openingAmount));
  const owes = openingSide === 'payable' ? 'parties_openingYouOwe' : 'parties_openingTheyOwe';
  return (
    <Section title={t('parties_tabCreditBalance')}>
      <PartyTextField
        editor={editor}
        field="openingAmount"
        as={MoneyInput}
        placeholder="0.00"
        hint={owed ? t(owes, { amount: formatIndian(owed) }) : undefined}
      />
      <PartyChoice editor={editor} field="openingSide" options={sides} />
      <PartyTextField editor={editor} field="openingAsOf" as={DayInput} />
      {show.creditLimit && <PartyChoice editor={editor} field="creditLimitOn" options={limitOptions} />}
      {show.creditLimitAmount && (
        <PartyTextField editor={editor} field="creditLimit" as={MoneyInput} required placeholder="0.00" />
      )}
      <PartyTextField
        editor={editor}
        field="creditDays"
        as={NumberInput}
        inputMode="numeric"
        placeholder="0"
        hint={dueDates ? undefined : t('parties_creditDaysOff', { setting: t('setting_sale_due_dates'), maySet })}
      />
    </Section>
  );
}
