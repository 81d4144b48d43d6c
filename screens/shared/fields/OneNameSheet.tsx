/*
 * A sheet with one required name field, whose text, error and saving all belong to the caller.
 */
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { Input } from '@/ui/fields/Input';
import { Sheet, type SheetProps } from '@/ui/sheets/Sheet';
import { SaveButton } from '../page/SaveButton';

interface OneNameSheetProps extends Pick<SheetProps, 'open' | 'title' | 'busy' | 'onClose'> {
  readonly label: string;
  readonly help: string;
  readonly placeholder?: string;
  readonly name: string;
  readonly error?: string;
  readonly onChange: (name: string) => void;
  /**
   * The result is discarded, so the caller has to handle a failed save itself.
   */
  readonly onSave: () => unknown;
}

export function OneNameSheet(props: OneNameSheetProps) {
  // What remains in the rest object is open, title, busy and onClose, which go to the sheet
  // unchanged.
  const { label, help, placeholder, name, error, onChange, onSave, ...sheet } = props;
  // Shared by the save button and the keyboard's submit key. The input keeps its focus on submit,
  // so a refused name can be corrected at once.
  const save = () => void onSave();
  return (
    <Sheet {...sheet} footer={<SaveButton busy={sheet.busy} onPress={save} />} snackbar>
      <FieldWithHelp label={label} help={help} required error={error}>
        <Input
          autoFocus
          takesNoCode
          submitBehavior="submit"
          blurOnSubmit={false}
          placeholder={placeholder}
          invalid={error !== undefined}
          value={name}
          onChangeText={onChange}
          onSubmitEditing={save}
        />
      </FieldWithHelp>
    </Sheet>
  );
}
