import { type ReactNode, useState } from 'react';
import type { SheetOption } from '../sheets/OptionBlock';
import { OptionSheet } from '../sheets/OptionSheet';
import { PickerField } from './PickerField';

interface OptionPickerProps<Value extends string> {
  /** Names the field to a screen reader, and is the title of its sheet. */
  readonly label: string;
  readonly options: readonly (SheetOption & { readonly value: Value })[];
  readonly value: string | null;
  /** Stands in the field when no option has the value. */
  readonly unlisted?: string;
  readonly placeholder?: string;
  readonly disabled?: boolean;
  readonly invalid?: boolean;
  readonly onPick: (value: Value) => void;
  /** Follows the options; it is given the way to close them. */
  readonly extra?: (close: () => void) => ReactNode;
}

/** A field that shows one of a list, with the sheet in which it is picked. Of two options of one value the first counts. */
export function OptionPicker<Value extends string>(props: OptionPickerProps<Value>) {
  const { label, options, value, unlisted = '', onPick, extra, ...field } = props;
  const [open, setOpen] = useState(false);
  const close = () => setOpen(false);
  const first = (wanted: string | null) => options.find((option) => option.value === wanted);
  return (
    <>
      <PickerField label={label} value={first(value)?.label ?? unlisted} onPress={() => setOpen(true)} {...field} />
      {open && (
        <OptionSheet
          open
          title={label}
          options={options.filter((option) => first(option.value) === option)}
          value={value}
          onPick={(picked) => onPick(picked as Value)}
          onClose={close}
          extra={extra?.(close)}
        />
      )}
    </>
  );
}
