import { type ReactNode, type Ref, useContext, useState } from 'react';
import {
  type BlurEvent,
  type FocusEvent,
  Platform,
  TextInput,
  type TextInputInstance,
  type TextInputProps,
  View,
} from 'react-native';
import { lineHeightOf } from '../text/Text';
import { useTheme } from '../theme/ThemeProvider';
import { typeface } from '../theme/typeface';
import { themed, useStyles } from '../theme/useStyles';
import { useField } from './FieldContext';
import { useFrozen } from './Frozen';
import { focusNext } from './focusNext';
import { keepCaret } from './keepCaret';
import { selectText } from './selectText';
import { TypedContext } from './TypedContext';
import { useBoxKeys } from './useBoxKeys';

export interface InputProps extends Omit<TextInputProps, 'ref'> {
  readonly ref?: Ref<TextInputInstance>;
  readonly invalid?: boolean;
  /** Drawn inside the frame before the text, e.g. a currency sign or an icon. */
  readonly left?: ReactNode;
  /** An icon button at the end of the frame. It does not make the frame higher. */
  readonly button?: ReactNode;
  /** Drawn inside the frame after the text, e.g. an icon or a unit. */
  readonly right?: ReactNode;
  /**
   * For a box whose text is never a barcode, e.g. a date or an amount. A barcode that is scanned while the box has the
   * focus goes to the page.
   */
  readonly takesNoCode?: boolean;
}

const FOCUSED_BORDER = 2;

/** Without this a browser cuts a long placeholder off in the middle of a letter. */
const ellipsis: object | false = Platform.OS === 'web' && { textOverflow: 'ellipsis' };

/**
 * Marks for browsers. `wantsFocus` is on the field that gets the focus when a dialog opens. `noCode` is on boxes that
 * never take a barcode (see `takesNoCode`): `HandScanner` handles a barcode that is scanned there as a scan, and does
 * not leave it in the box as text.
 */
const browserMarks = ({ takesNoCode, autoFocus }: InputProps): object | false =>
  Platform.OS === 'web' && { dataSet: { noCode: takesNoCode || undefined, wantsFocus: autoFocus || undefined } };

const inputStyles = themed(({ borderWidth, colors, fontSize, radius, space, target }) => {
  // Takes the width of a thicker border from the padding, so that the text does not move.
  const framed = (border: number) => ({ borderWidth: border, paddingHorizontal: space[3] + 1 - border });
  return {
    frame: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: space[2],
      minHeight: target.min,
      borderRadius: radius.md,
      backgroundColor: colors.surface,
    },
    resting: { ...framed(borderWidth), borderColor: colors.borderStrong },
    focused: { ...framed(FOCUSED_BORDER), borderColor: colors.primary },
    button: { marginVertical: -FOCUSED_BORDER, marginRight: -space[3] },
    invalid: { borderColor: colors.danger },
    locked: { backgroundColor: colors.surfaceMuted },
    text: {
      ...typeface,
      flex: 1,
      minWidth: 0,
      paddingHorizontal: 0,
      paddingVertical: space[2],
      fontSize: fontSize.body,
      color: colors.text,
      outlineWidth: 0,
      ...ellipsis,
    },
    lockedText: { color: colors.textMuted },
    lines: { paddingVertical: space[3], lineHeight: lineHeightOf(fontSize.body), textAlignVertical: 'top' },
  };
});

/**
 * Keeps the focus in the box after Enter, so that the user can correct a refused text. React Native for the web knows
 * `submitBehavior` only by its older name, `blurOnSubmit`.
 */
const keepsFocus = ({ submitBehavior }: InputProps): object | false =>
  submitBehavior === 'submit' && { blurOnSubmit: false };

export function Input(props: InputProps) {
  const { invalid = false, left, right, button, takesNoCode, style, selectTextOnFocus, ...others } = props;
  const { onChange, onFocus, onBlur, ...rest } = others;
  const styles = useStyles(inputStyles);
  const { colors } = useTheme();
  const field = useField();
  const frozen = useFrozen();
  const notifyTyped = useContext(TypedContext);
  const [focused, setFocused] = useState(false);
  const locked = rest.editable === false;
  const { onChange: handleChange = onChange, ...scannerProps } = useBoxKeys({ ...rest, onChange }, takesNoCode);
  const aria: object = {
    'aria-invalid': invalid || undefined,
    'aria-required': field?.required || undefined,
    'aria-describedby': field?.note && field.noteId,
  };

  return (
    <View
      style={[
        styles.frame,
        focused ? styles.focused : styles.resting,
        invalid && styles.invalid,
        locked && styles.locked,
      ]}
    >
      {left}
      <TextInput
        accessibilityLabel={field?.label}
        accessibilityHint={field?.note}
        placeholderTextColor={locked ? colors.textMuted : colors.textSubtle}
        selectionColor={colors.primary}
        onSubmitEditing={rest.multiline ? undefined : focusNext}
        selectTextOnFocus={selectTextOnFocus && !selectText}
        {...aria}
        {...browserMarks(props)}
        {...rest}
        {...keepsFocus(rest)}
        {...scannerProps}
        {...(frozen && { readOnly: true })}
        onChange={(event) => {
          keepCaret(event.target);
          notifyTyped?.();
          handleChange?.(event);
        }}
        onFocus={(event: FocusEvent) => {
          setFocused(true);
          if (selectTextOnFocus) selectText?.(event.target);
          onFocus?.(event);
        }}
        onBlur={(event: BlurEvent) => {
          setFocused(false);
          onBlur?.(event);
        }}
        style={[styles.text, locked && styles.lockedText, rest.multiline && styles.lines, style]}
      />
      {right}
      {button && <View style={styles.button}>{button}</View>}
    </View>
  );
}
