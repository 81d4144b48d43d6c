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

/** A warning goes before the field's own hint. */
function useFieldTexts({ editor, field, hint, required }: FieldProps<ItemField>) {
  const t = useT();
  const [error, warning] = [editor.error(field), editor.warning(field)];
  return {
    label: editor.label(field),
    help: editor.help(field),
    error: error ? t(error) : undefined,
    hint: warning ? t(warning) : hint,
    required,
  };
}

/** The frame of a field that is picked or switched. */
export function ItemFieldFrame(props: FieldProps<ItemField>) {
  return <FieldWithHelp {...useFieldTexts(props)}>{props.children}</FieldWithHelp>;
}

/** The fields that hold any text. */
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
    /** The unit that a price is for; "" for none. */
    readonly per: string;
  };

// A key changes the whole form; only the field that it was typed into has to be drawn again.
const Typed = memo(function Typed(props: TypedProps) {
  const { as = 'text', field, set, touch, label, help, error, hint, required, per, ...input } = props;
  const Control = inputs[as];
  // Nobody chose to be in this field, and its error would push the control that is being pressed from under the finger.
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

/** A field that is typed. Its children follow it and its error. */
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

/** Two fields that belong together: side by side where there is room. One that is alone keeps its half. */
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
