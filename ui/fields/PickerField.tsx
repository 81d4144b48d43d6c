import { type ReactNode, type Ref, useId } from 'react';
import { Platform, type PressableInstance } from 'react-native';
import { Touchable } from '../controls/Touchable';
import { NameText } from '../text/NameText';
import { Text } from '../text/Text';
import { Icon } from '../theme/Icon';
import { useTheme } from '../theme/ThemeProvider';
import { themed, useStyles } from '../theme/useStyles';
import { useField } from './FieldContext';

interface PickerFieldProps {
  readonly ref?: Ref<PressableInstance>;
  /** For screen readers only: the frame around the field draws the visible label. */
  readonly label: string;
  readonly value: string;
  readonly placeholder?: string;
  /** Drawn after the value, e.g. a badge. */
  readonly right?: ReactNode;
  readonly onPress: () => void;
  readonly disabled?: boolean;
  readonly invalid?: boolean;
}

const pickerStyles = themed(({ borderWidth, colors, radius, space, target }) => ({
  field: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space[2],
    minHeight: target.min,
    paddingHorizontal: space[3],
    paddingVertical: space[2],
    borderWidth,
    borderColor: colors.borderStrong,
    borderRadius: radius.md,
    backgroundColor: colors.surface,
  },
  disabled: { backgroundColor: colors.surfaceMuted },
  invalid: { borderColor: colors.danger },
  text: { flex: 1 },
  placeholder: { color: colors.textSubtle },
  disabledText: { color: colors.textMuted },
}));

/** A button that looks like a text box and opens a choice. */
export function PickerField(props: PickerFieldProps) {
  const { label, value, placeholder, right, onPress, disabled = false, invalid = false } = props;
  const styles = useStyles(pickerStyles);
  const { colors } = useTheme();
  const field = useField();
  const [id, valueId] = [useId(), useId()];
  // In a browser, a screen reader reads only the label of a button, so the value is added to the label.
  const spoken: object | false = Platform.OS === 'web' && {
    id,
    'aria-labelledby': value ? `${id} ${valueId}` : undefined,
    'aria-describedby': field?.note && field.noteId,
  };
  return (
    <Touchable
      ref={props.ref}
      accessibilityRole="button"
      accessibilityLabel={label}
      accessibilityValue={{ text: value }}
      accessibilityState={{ disabled }}
      disabled={disabled}
      onPress={onPress}
      style={[styles.field, disabled && styles.disabled, invalid && styles.invalid]}
      {...spoken}
    >
      {value ? (
        <NameText id={valueId} style={[styles.text, disabled && styles.disabledText]}>
          {value}
        </NameText>
      ) : (
        <Text numberOfLines={1} style={[styles.text, disabled ? styles.disabledText : styles.placeholder]}>
          {placeholder}
        </Text>
      )}
      {right}
      <Icon name="chevron-down" size={20} color={colors.textSubtle} />
    </Touchable>
  );
}
