/*
 * Shows a password input with an eye button that reveals or hides the typed text. The caller owns
 * the value. The only state here is whether the text is readable, which starts as hidden each time
 * the field is mounted.
 */
import { type Ref, useState } from 'react';
import type { TextInputInstance } from 'react-native';
import { useT } from '@/core/messages/useT';
import { Touchable } from '@/ui/controls/Touchable';
import { Input } from '@/ui/fields/Input';
import { Icon } from '@/ui/theme/Icon';
import { useTheme } from '@/ui/theme/ThemeProvider';

export interface PasswordFieldProps {
  readonly value: string;
  readonly onChange: (text: string) => void;
  readonly onBlur?: () => void;
  readonly invalid?: boolean;
  /**
   * Not named `ref`, so callers that get a `ref` from `FormField` must take it out and pass it
   * under this name.
   */
  readonly inputRef?: Ref<TextInputInstance>;
  /** Called when the user presses the return key. */
  readonly onSubmit?: () => void;
  readonly autoFocus?: boolean;
  /** Lets the system suggest a strong new password, instead of filling in the saved one. */
  readonly newPassword?: boolean;
}

/**
 * Both props name the same purpose: `textContentType` is the one that only iOS reads.
 */
const current = { autoComplete: 'current-password', textContentType: 'password' } as const;
const fresh = { autoComplete: 'new-password', textContentType: 'newPassword' } as const;

export function PasswordField(props: PasswordFieldProps) {
  const { value, onChange, onBlur, invalid, inputRef, onSubmit, autoFocus, newPassword = false } = props;
  const t = useT();
  const { colors } = useTheme();
  // Belongs to one field, so revealing a new password leaves its confirmation hidden.
  const [shown, setShown] = useState(false);
  return (
    <Input
      ref={inputRef}
      value={value}
      onChangeText={onChange}
      onBlur={onBlur}
      invalid={invalid}
      autoFocus={autoFocus}
      secureTextEntry={!shown}
      autoCapitalize="none"
      autoCorrect={false}
      returnKeyType="go"
      submitBehavior="submit"
      onSubmitEditing={onSubmit}
      {...(newPassword ? fresh : current)}
      right={
        <Touchable
          accessibilityRole="button"
          accessibilityLabel={t(shown ? 'hidePassword' : 'showPassword')}
          hitSlop={12}
          onPress={() => setShown(!shown)}
        >
          <Icon name={shown ? 'eye-off' : 'eye'} size={20} color={colors.textSubtle} />
        </Touchable>
      }
    />
  );
}
