import { type ComponentType, memo, type ReactNode } from 'react';
import { type PlainMessageId, useT } from '@/core/messages/useT';
import type { IconName } from '@/core/theme/icons';
import type { PartyField } from '@/features/parties/editor/partyFieldMeta';
import type { PartyForm } from '@/features/parties/editor/partyForm';
import type { PartyEditor } from '@/features/parties/editor/usePartyEditor';
import { Segmented } from '@/ui/controls/Segmented';
import { FieldWithHelp, type FieldWithHelpProps } from '@/ui/fields/FieldWithHelp';
import { Input, type InputProps } from '@/ui/fields/Input';

export interface PartOfEditor {
  readonly editor: PartyEditor;
}

type Control<Field> = PartOfEditor & { readonly field: Field };

/**
 * Compares props for `memo`, so that typing renders only the field that is edited. It ignores the editor's functions,
 * which never change.
 */
function unchanged<Props extends Control<PartyField & keyof PartyForm>>(last: Props, next: Props): boolean {
  const shownValues = ({ editor, ...own }: Props) => [
    editor.values[own.field],
    editor.error(own.field),
    editor.help(own.field),
    ...Object.values(own),
  ];
  const lastValues = shownValues(last);
  return shownValues(next).every((value, index) => value === lastValues[index]);
}

/** The label, help and error of a field in the party form. */
export function PartyFieldFrame({ editor, field, ...frame }: Control<PartyField> & Partial<FieldWithHelpProps>) {
  const t = useT();
  const error = editor.error(field);
  const label = t(editor.labels[field].label);
  return <FieldWithHelp label={label} help={editor.help(field)} error={error ? t(error) : undefined} {...frame} />;
}

type TypedField = PartyField &
  { [Key in keyof PartyForm]: string extends PartyForm[Key] ? Key : never }[keyof PartyForm];

interface TextFieldProps extends Control<Exclude<TypedField, 'groupId'>>, InputProps {
  readonly required?: boolean;
  readonly hint?: string;
  readonly as?: ComponentType<InputProps & { value: string; onChangeText: (text: string) => void }>;
  /** Converts the typed text to the form's value. */
  readonly clean?: (text: string) => string;
}

export const PartyTextField = memo(function PartyTextField(props: TextFieldProps): ReactNode {
  const { editor, field, required, hint, as: Typed = Input, clean = String, ...input } = props;
  return (
    <PartyFieldFrame editor={editor} field={field} required={required} hint={hint}>
      <Typed
        {...input}
        value={editor.values[field]}
        invalid={editor.error(field) !== null}
        onChangeText={(text: string) => editor.set(field, clean(text))}
        onBlur={() => editor.touch(field)}
      />
    </PartyFieldFrame>
  );
}, unchanged);

type ChosenField = 'kind' | 'gstType' | 'openingSide' | 'creditLimitOn';

interface ChoiceProps extends Control<ChosenField> {
  readonly options: readonly {
    readonly id: PartyForm[ChosenField];
    readonly label: PlainMessageId;
    readonly icon?: IconName;
  }[];
}

export const PartyChoice = memo(function PartyChoice({ editor, field, options }: ChoiceProps): ReactNode {
  const t = useT();
  return (
    <PartyFieldFrame editor={editor} field={field}>
      <Segmented
        label={t(editor.labels[field].label)}
        value={options.findIndex(({ id }) => id === editor.values[field])}
        options={options.map(({ label, icon }, index) => ({ id: index, label: t(label), icon }))}
        onChange={(index) => options[index] && editor.set(field, options[index].id)}
      />
    </PartyFieldFrame>
  );
}, unchanged);
