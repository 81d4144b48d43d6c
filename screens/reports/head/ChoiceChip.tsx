import { useState } from 'react';
import type { IconName } from '@/core/theme/icons';
import type { FilterOption } from '@/features/shared/lists/columnFilters';
import { Chip } from '@/ui/controls/Chip';
import { OptionSheet } from '@/ui/sheets/OptionSheet';
import { Text } from '@/ui/text/Text';

interface ChoiceChipProps {
  readonly icon: IconName;
  readonly title: string;
  /** Label of the entry for "no choice", e.g. "All godowns". Without it, the user must choose an option. */
  readonly any?: string;
  readonly options: readonly FilterOption[];
  /** Id of the chosen option. Empty for no choice. */
  readonly value: string;
  readonly help?: string;
  readonly onPick: (id: string) => void;
}

/** A chip that shows the chosen option, and opens a short list to change it. */
export function ChoiceChip({ icon, title, any, options, value, help, onPick }: ChoiceChipProps) {
  const [open, setOpen] = useState(false);
  const offered = any === undefined ? options : [{ id: '', label: any }, ...options];
  // A link to a report can contain a value that is not among the options. The chip then shows only its title.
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
