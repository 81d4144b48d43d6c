/*
 * Shows a labelled, required picker for an account, and turns banks into options for it. The
 * label, help, placeholder and error come in as message ids and are translated here, while the
 * options, value and `onPick` go straight to the picker.
 */
import { type PlainMessageId, useT } from '@/core/messages/useT';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { OptionPicker } from '@/ui/fields/OptionPicker';
import type { SheetOption } from '@/ui/sheets/OptionBlock';

interface AccountFieldProps {
  readonly label: PlainMessageId;
  readonly help: PlainMessageId;
  readonly placeholder: PlainMessageId;
  readonly error?: PlainMessageId;
  readonly options: readonly SheetOption[];
  readonly value: string;
  readonly onPick: (value: string) => void;
}

/**
 * Keeps the order of the banks. The id becomes the option's value, so banks with equal names stay
 * distinct.
 */
export const bankOptions = (banks: readonly { readonly id: string; readonly name: string }[]): SheetOption[] =>
  banks.map(({ id, name }) => ({ value: id, label: name, icon: 'landmark' }));

/** A required choice of an account. If the chosen account is no longer offered, the field looks empty. */
export function AccountField({ label, help, placeholder, error, ...choice }: AccountFieldProps) {
  const t = useT();
  return (
    <FieldWithHelp label={t(label)} help={t(help)} error={error && t(error)} required>
      <OptionPicker label={t(label)} placeholder={t(placeholder)} invalid={error !== undefined} {...choice} />
    </FieldWithHelp>
  );
}
