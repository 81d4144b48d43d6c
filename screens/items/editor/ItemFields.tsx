import { Children, memo, type ReactNode } from 'react';
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { useLayoutClass } from '@/core/theme/accessors';
import type { ItemField } from '@/features/items/editor/itemFieldMeta';
import type { ItemForm } from '@/features/items/editor/itemForm';
import type { ItemEditor } from '@/features/items/editor/useItemEditor';
import { DayInput } from '@/ui/fields/DayInput';
import { FieldWithHelp } from '@/ui/fields/FieldWithHelp';
import { Input, type InputProps } from '@/ui/fields/Input';
import { MoneyInput, NumberInput } from '@/ui/fields/MoneyInput';
import { Card } from '@/ui/page/Card';
import { Section, type SectionProps } from '@/ui/page/Section';
import { SideBySide } from '@/ui/page/SideBySide';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';

export interface ItemPartProps {
  readonly editor: ItemEditor;
}

interface FieldProps<Field> extends ItemPartProps {
  readonly field: Field;
  readonly hint?: string;
  readonly required?: boolean;
  readonly children?: ReactNode;
}

/** The field's texts. A warning replaces its usual hint. */
function useFieldTexts({ editor, field, hint, required }: FieldProps<ItemField>) {
  const t = useT();
  const [error, warning] = [editor.error(field), editor.warning(field)];
  const saveError = field === 'sku' ? editor.codeError : null;
  return {
    label: editor.label(field),
    help: editor.help(field),
    error: error ? t(error) : saveError ? t(saveError.message, saveError.values ?? {}) : undefined,
    hint: warning ? t(warning) : hint,
    required,
  };
}

/** The frame of a field without a text box, e.g. a switch or a list of options. */
export function ItemFieldFrame(props: FieldProps<ItemField>) {
  return <FieldWithHelp {...useFieldTexts(props)}>{props.children}</FieldWithHelp>;
}

/** The fields whose value is any text, so that a text box can edit them. */
type TypedField = {
  [Field in ItemField]: [ItemForm[Field], string] extends [string, ItemForm[Field]] ? Field : never;
}[ItemField];

const inputs = { text: Input, number: NumberInput, money: MoneyInput, day: DayInput };

interface Typing extends Omit<InputProps, 'children'> {
  readonly as?: keyof typeof inputs;
}

type TypedProps = Typing &
  ReturnType<typeof useFieldTexts> &
  Pick<ItemEditor, 'set' | 'touch'> & {
    readonly field: TypedField;
    readonly value: string;
    /** Unit of a price, e.g. "PCS". Empty for none. */
    readonly per: string;
  };

// Each key typed changes the whole form. `memo` keeps the fields whose props have not changed from being rendered
// again.
const Typed = memo(function Typed(props: TypedProps) {
  const { as = 'text', field, set, touch, label, help, error, hint, required, per, ...input } = props;
  const Control = inputs[as];
  // If an empty field was focused automatically, it shows no error when it loses the focus: the error would move the
  // button that is being pressed.
  const unvisited = input.autoFocus && input.value === '';
  return (
    <FieldWithHelp label={label} help={help} error={error} hint={hint} required={required}>
      <Control
        {...(per && { right: <Text variant="muted">{`/ ${per}`}</Text> })}
        {...input}
        invalid={error !== undefined}
        onChangeText={(text) => set(field, text)}
        onBlur={() => unvisited || touch(field)}
      />
    </FieldWithHelp>
  );
});

const layoutStyles = themed(({ space }) => ({ field: { gap: space[2] }, column: { gap: space[4] } }));

/** A field with a text box. Its children are shown below its error. */
export function ItemInput({ editor, children, ...props }: FieldProps<TypedField> & Typing) {
  const texts = useFieldTexts({ editor, ...props });
  return (
    <View style={useStyles(layoutStyles).field}>
      <Typed
        {...props}
        {...texts}
        value={editor.values[props.field]}
        per={props.as === 'money' ? editor.unitCode : ''}
        set={editor.set}
        touch={editor.touch}
      />
      {children}
    </View>
  );
}

/** Shows two related fields side by side if there is room. A single field takes up one half. */
export function ItemFieldPair({ children }: { readonly children?: ReactNode }) {
  const styles = useStyles(layoutStyles);
  if (useLayoutClass() === 'compact') return <View style={styles.column}>{children}</View>;
  return (
    <SideBySide>
      {children}
      {Children.toArray(children).length < 2 && <View />}
    </SideBySide>
  );
}

export function ItemFormCard(section: SectionProps) {
  return (
    <Card>
      <Section {...section} />
    </Card>
  );
}
