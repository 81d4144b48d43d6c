import { useState } from 'react';
import type { IconName } from '@/core/theme/icons';
import type { FilterOption } from '@/features/shared/lists/columnFilters';
import { Chip } from '@/ui/controls/Chip';
import { OptionSheet } from '@/ui/sheets/OptionSheet';
import { Text } from '@/ui/text/Text';

interface ChoiceChipProps {
  readonly icon: IconName;
  readonly title: string;
  /** Names the entry for no choice. Without it one of the options must be chosen. */
  readonly any?: string;
  readonly options: readonly FilterOption[];
  /** Empty for none. */
  readonly value: string;
  readonly help?: string;
  readonly onPick: (id: string) => void;
}

/** Shows one of a short list, and opens it. */
export function ChoiceChip({ icon, title, any, options, value, help, onPick }: ChoiceChipProps) {
  const [open, setOpen] = useState(false);
  const offered = any === undefined ? options : [{ id: '', label: any }, ...options];
  // A link may name what the list lacks. The report is narrowed by it all the same, and must not claim to show all.
  const shown = offered.find(({ id }) => id === value)?.label ?? title;
  return (
    <>
      <Chip
        on={value !== ''}
        opens
        icon={icon}
        label={shown}
        accessibilityLabel={shown === title ? title : `${title}: ${shown}`}
        onPress={() => setOpen(true)}
      />
      <OptionSheet
        open={open}
        title={title}
        options={offered.map(({ id, label }) => ({ value: id, label }))}
        value={value}
        onPick={onPick}
        onClose={() => setOpen(false)}
        extra={help && <Text variant="muted">{help}</Text>}
      />
    </>
  );
}
