import { type ReactNode, type Ref, useState } from 'react';
import type { PressableInstance } from 'react-native';
import type { SheetOption } from '../sheets/OptionBlock';
import { OptionSheet } from '../sheets/OptionSheet';
import { PickerField } from './PickerField';

interface OptionPickerProps<Value extends string> {
  readonly ref?: Ref<PressableInstance>;
  /** The title of the sheet, and the field's name for a screen reader. */
  readonly label: string;
  readonly options: readonly (SheetOption & { readonly value: Value })[];
  readonly value: string | null;
  /** Shown in the field when no option has the current `value`. */
  readonly unlisted?: string;
  readonly placeholder?: string;
  readonly disabled?: boolean;
  readonly invalid?: boolean;
  readonly onPick: (value: Value) => void;
  /** Drawn below the options. `close` closes the sheet. */
  readonly extra?: (close: () => void) => ReactNode;
}

/**
 * A field for one value of a list, which opens the list in a sheet. If two options have the same value, only the first
 * is shown.
 */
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
