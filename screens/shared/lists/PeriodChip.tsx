import { useState } from 'react';
import { useT } from '@/core/messages/useT';
import { type PeriodId, periodOptions } from '@/features/shared/lists/periods';
import { Chip } from '@/ui/controls/Chip';
import { OptionSheet } from '@/ui/sheets/OptionSheet';

interface PeriodChipProps {
  readonly period: PeriodId;
  readonly onChange: (period: PeriodId) => void;
}

const offered = periodOptions.filter(({ id }) => id !== 'custom');
const optionOf = (id: string) => periodOptions.find((option) => option.id === id);

export function PeriodChip({ period, onChange }: PeriodChipProps) {
  const t = useT();
  const [open, setOpen] = useState(false);
  const label = t(optionOf(period)?.label ?? 'sales_periodMonth');
  return (
    <>
      <Chip on opens icon="calendar" label={label} onPress={() => setOpen(true)} />
      <OptionSheet
        open={open}
        title={t('sales_period')}
        options={offered.map((option) => ({ value: option.id, label: t(option.label) }))}
        value={period}
        onPick={(id) => onChange(optionOf(id)?.id ?? period)}
        onClose={() => setOpen(false)}
      />
    </>
  );
}
