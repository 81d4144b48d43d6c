/*
 * Renders the fields that a company defines itself, choosing the control by the type in the
 * definition. CustomFieldList connects an editor's definitions, values and errors to CustomField,
 * which adds the label, help and error around CustomControl. Changes go back to the editor by
 * field id, so nothing is stored here.
 */
import { type PlainMessageId, useT } from '@/core/messages/useT';
import {
  type CustomFieldShape,
  type CustomKey,
  type CustomValue,
  customKey,
} from '@/features/shared/customFields/customValues';
import { Chip } from '@/ui/controls/Chip';
import { ThemedSwitch } from '@/ui/controls/ThemedSwitch';
import { DayInput } from '@/ui/fields/DayInput';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { Input } from '@/ui/fields/Input';
import { NumberInput } from '@/ui/fields/MoneyInput';
import { Wrap } from '@/ui/page/Wrap';

/**
 * The value is undefined while the record has none for this field, and each control has to cope
 * with that.
 */
interface CustomFieldProps {
  readonly def: CustomFieldShape;
  readonly value: CustomValue | undefined;
  readonly error?: string;
  readonly onChange: (value: CustomValue) => void;
  /** Called by text boxes only, not by switches and chips. */
  readonly onBlur?: () => void;
}

/**
 * Each branch checks the type of the value before using it, since a stored value need not fit the
 * control: a switch is on only for true, and a text box shows anything but a string as empty.
 */
function CustomControl({ def, value, error, onChange, onBlur }: CustomFieldProps) {
  if (def.type === 'checkbox') {
    return (
      <Wrap>
        <ThemedSwitch label={def.label} value={value === true} onChange={onChange} />
      </Wrap>
    );
  }
  // The set also removes duplicates, as each option serves as a React key. With options Red and
  // Blue, a stored Green gives three chips, while a stored Red still gives two. Pressing the
  // chosen chip clears the value to null, and a removed option such as Green then disappears from
  // the list.
  if (def.type === 'select' || def.type === 'dropdown') {
    // An option that the company has removed stays available while the record still uses it.
    const options = new Set(typeof value === 'string' && value ? [...def.options, value] : def.options);
    return (
      <Wrap label={def.label}>
        {[...options].map((option) => (
          <Chip
            key={option}
            on={option === value}
            label={option}
            onPress={() => onChange(option === value ? null : option)}
          />
        ))}
      </Wrap>
    );
  }
  // Any type not handled so far and not a date or number gets the plain text input. The three
  // inputs take the same props, so one element serves them all.
  const Typed = def.type === 'date' ? DayInput : def.type === 'number' ? NumberInput : Input;
  const text = typeof value === 'string' ? value : '';
  return <Typed value={text} invalid={Boolean(error)} onChangeText={onChange} onBlur={onBlur} />;
}

/** Input for a custom field, which the company has added to its items, parties or bills. */
export function CustomField(props: CustomFieldProps) {
  const t = useT();
  const { def, error } = props;
  return (
    <FieldWithHelp label={def.label} help={t('items_customFieldHelp')} required={def.required} error={error}>
      <CustomControl {...props} />
    </FieldWithHelp>
  );
}

/**
 * Asks only for the parts of an editor used here, so any form whose editor has this shape can show
 * the list.
 */
interface CustomFieldListProps {
  readonly editor: {
    readonly customDefs: readonly (CustomFieldShape & { readonly id: string })[];
    readonly values: { readonly custom: Readonly<Record<string, CustomValue>> };
    readonly customError: (id: string) => PlainMessageId | null;
    readonly setCustom: (id: string, value: CustomValue) => void;
    readonly touch: (key: CustomKey) => void;
  };
}

/** All custom fields in the form of an item or a party. */
export function CustomFieldList({ editor }: CustomFieldListProps) {
  const t = useT();
  return editor.customDefs.map((def) => {
    // The editor reports a message name or null, which is translated here because CustomField
    // expects finished text or undefined.
    const error = editor.customError(def.id);
    return (
      <CustomField
        key={def.id}
        def={def}
        value={editor.values.custom[def.id]}
        error={error ? t(error) : undefined}
        onChange={(value) => editor.setCustom(def.id, value)}
        onBlur={() => editor.touch(customKey(def.id))}
      />
    );
  });
}
