/*
 * Draws the frame around a form control and hands the control what a screen reader needs. The
 * incoming error first passes through `useSteady`, and the held value then decides the rest: the
 * note, the mark for scrolling and the text below the control. The control gets its label and note
 * through `FieldContext` instead of props, so a child has to call `useField` to receive them.
 * Error and hint share one place and one id, and an error replaces the hint.
 */
import { type ReactNode, useId, useMemo, useState } from 'react';
import { View } from 'react-native';
import { Touchable } from '../controls/Touchable';
import { Text } from '../text/Text';
import { Icon } from '../theme/Icon';
import { LineIcon } from '../theme/LineIcon';
import { useTheme } from '../theme/ThemeProvider';
import { themed, useStyles } from '../theme/useStyles';
import { useErrorMark } from './errorReveal';
import { FieldContext } from './FieldContext';
import { useSteady } from './useSteady';

export interface FieldWithHelpProps {
  readonly label: string;
  readonly help?: string;
  readonly error?: string;
  /** Hidden while there is an error. */
  readonly hint?: string;
  readonly required?: boolean;
  readonly children?: ReactNode;
}

const fieldStyles = themed(({ colors, space }) => ({
  field: { gap: space[1] + 2 },
  row: { flexDirection: 'row', alignItems: 'center', gap: space[2] },
  note: { flexDirection: 'row', gap: space[1] + 2 },
  label: { flexShrink: 1 },
  star: { color: colors.danger },
  help: { color: colors.textMuted },
  error: { flex: 1, color: colors.danger },
}));

/** A form field: label, help text, control, and the error or hint below. */
export function FieldWithHelp({ label, help, error: found, hint, required = false, children }: FieldWithHelpProps) {
  // In a browser this can lag behind `found` while the mouse button is down. Using `found` further
  // down would let a new error move the layout under the pointer.
  const error = useSteady(found);
  const styles = useStyles(fieldStyles);
  const { colors, fontSize } = useTheme();
  const [helping, setHelping] = useState(false);
  // `||` and not `??`: with the error `''` and the hint `'Optional'` the note is `'Optional'`,
  // which matches the text drawn below the control.
  const note = error || hint;
  const mark = useErrorMark(Boolean(error));
  const noteId = useId();
  // Opening the help text renders this component again. The memo keeps the same object then, so
  // that readers of the context do not render again because of it.
  const field = useMemo(() => ({ label, required, note, noteId }), [label, required, note, noteId]);

  return (
    <View ref={mark} style={styles.field}>
      <View style={styles.row}>
        <Text variant="label" style={styles.label}>
          {label}
          {required && (
            <Text variant="label" style={styles.star}>
              {' *'}
            </Text>
          )}
        </Text>
        {help && (
          <Touchable
            accessibilityRole="button"
            accessibilityLabel={label}
            accessibilityState={{ expanded: helping }}
            // Not a Tab stop: otherwise Tab would stop twice at a field with a help text.
            focusable={false}
            hitSlop={12}
            onPress={() => setHelping(!helping)}
          >
            <Icon name="help" size={16} color={helping ? colors.primary : colors.textSubtle} />
          </Touchable>
        )}
      </View>
      {help && helping && (
        <Text variant="caption" style={styles.help}>
          {help}
        </Text>
      )}
      <FieldContext value={field}>{children}</FieldContext>
      {error ? (
        <View style={styles.note} accessibilityLiveRegion="polite">
          <LineIcon beside={fontSize.caption} name="alert" size={14} color={colors.danger} />
          <Text id={noteId} variant="caption" style={styles.error}>
            {error}
          </Text>
        </View>
      ) : (
        hint && (
          <Text id={noteId} variant="caption">
            {hint}
          </Text>
        )
      )}
    </View>
  );
}
