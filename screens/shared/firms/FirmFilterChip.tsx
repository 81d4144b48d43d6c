import { useState } from 'react';
import { useT } from '@/core/messages/useT';
import type { FirmOption } from '@/features/shared/lists/firmFilter';
import { Chip } from '@/ui/controls/Chip';
import { OptionSheet } from '@/ui/sheets/OptionSheet';
import { Text } from '@/ui/text/Text';

interface FirmFilterChipProps {
  readonly show: boolean;
  readonly options: readonly FirmOption[];
  /** Null for all firms. */
  readonly value: string | null;
  readonly onChange: (firmId: string | null) => void;
  readonly allowAll?: boolean;
  readonly help?: string;
}

/** Stands for "All firms" in the sheet, whose options need a text as their value. */
const ALL = '';

export function FirmFilterChip({ show, options, value, onChange, allowAll = true, help }: FirmFilterChipProps) {
  const t = useT();
  const [open, setOpen] = useState(false);
  if (!show) return null;
  const label = options.find(({ id }) => id === value)?.name ?? t('firm_allFirms');
  const all = { value: ALL, label: t('firm_allFirms'), icon: 'layers' } as const;
  const firms = options.map(({ id, name }) => ({ value: id, label: name, icon: 'building' }) as const);
  return (
    <>
      <Chip
        on={value !== null}
        icon="building"
        label={label}
        accessibilityLabel={`${t('firm_filter')}: ${label}`}
        opens
        onPress={() => setOpen(true)}
      />
      <OptionSheet
        open={open}
        title={t('firm_filter')}
        options={allowAll ? [all, ...firms] : firms}
        value={value ?? ALL}
        onPick={(id) => onChange(id || null)}
        onClose={() => setOpen(false)}
        extra={help && <Text variant="muted">{help}</Text>}
      />
    </>
  );
}
