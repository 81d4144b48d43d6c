import { useState } from 'react';
import { type PlainMessageId, useT } from '@/core/messages/useT';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { PickerField } from '@/ui/fields/PickerField';
import type { SheetOption } from '@/ui/sheets/OptionBlock';
import { OptionSheet } from '@/ui/sheets/OptionSheet';

interface AccountFieldProps {
  readonly label: PlainMessageId;
  readonly help: PlainMessageId;
  readonly placeholder: PlainMessageId;
  readonly error?: PlainMessageId;
  readonly options: readonly SheetOption[];
  readonly value: string;
  readonly onPick: (value: string) => void;
}

export const bankOptions = (banks: readonly { readonly id: string; readonly name: string }[]): SheetOption[] =>
  banks.map(({ id, name }) => ({ value: id, label: name, icon: 'landmark' }));

/** An account that has to be picked from a list. One that has left the list meanwhile shows as none. */
export function AccountField({ label, help, placeholder, error, options, value, onPick }: AccountFieldProps) {
  const t = useT();
  const [open, setOpen] = useState(false);
  const picked = options.find((option) => option.value === value)?.label ?? '';
  return (
    <FieldWithHelp label={t(label)} help={t(help)} error={error && t(error)} required>
      <PickerField label={t(label)} value={picked} placeholder={t(placeholder)} onPress={() => setOpen(true)} />
      <OptionSheet
        open={open}
        title={t(label)}
        options={options}
        value={value}
        onPick={onPick}
        onClose={() => setOpen(false)}
      />
    </FieldWithHelp>
  );
}
