import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { type SaveValue, useAskedValue } from '@/features/settings/useAskedValue';
import { useSavedText } from '@/features/settings/useSavedText';
import { toInt } from '@/features/shared/values/paiseText';
import { ungrouped } from '@/features/shared/values/parseAmount';
import { Touchable } from '@/ui/controls/Touchable';
import { NumberInput } from '@/ui/fields/MoneyInput';
import { Note } from '@/ui/text/Note';
import { Text } from '@/ui/text/Text';
import { themed, useStyles } from '@/ui/theme/useStyles';

interface StepperProps {
  readonly label: string;
  readonly value: number;
  readonly min: number;
  readonly max: number;
  readonly disabled: boolean;
  readonly save: SaveValue<number>;
}

/**
 * The largest range that has only buttons. In a larger range, the number can also be typed: nobody presses a button 720
 * times to set a limit of 720 hours.
 */
const MOST_STEPS = 30;

const stepperStyles = themed(({ borderWidth, colors, fontSize, fontWeight, radius, space, target }) => ({
  control: { flexShrink: 1, gap: space[2] },
  box: {
    alignSelf: 'flex-start',
    flexDirection: 'row',
    alignItems: 'center',
    borderWidth,
    borderColor: colors.borderStrong,
    borderRadius: radius.md,
  },
  button: {
    width: target.min,
    height: target.min,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.md,
  },
  pressed: { backgroundColor: colors.surfaceMuted },
  stopped: { opacity: 0.35 },
  sign: { color: colors.primary, fontSize: fontSize.xl, fontWeight: fontWeight.semibold },
  typed: { borderWidth: 0 },
  field: { width: 72 },
  digits: { textAlign: 'center' },
  value: { minWidth: 28, textAlign: 'center', fontVariant: ['tabular-nums'], fontWeight: fontWeight.semibold },
}));

interface TypedNumber {
  readonly shown: number;
  readonly clamp: (wanted: number) => number;
  readonly ask: (value: number) => void;
}

/**
 * The text box of a number. It keeps what is typed: without its point, 2.5 hours would become 25. Text that is no whole
 * number is refused when the user leaves the box.
 */
function useTypedNumber({ shown, clamp, ask }: TypedNumber) {
  const { text, type, commit, refused } = useSavedText(`${shown}`, async (typed) => {
    const value = toInt(ungrouped(typed));
    if (typeof value !== 'number') return false;
    ask(clamp(value));
    return true;
  });
  function finishTyping() {
    // An empty field gets its former number again. A number outside the range is replaced by the nearest allowed one.
    const value = text === `${shown}` ? 'invalid' : toInt(ungrouped(text));
    if (value !== 'invalid') type(`${value === null ? shown : clamp(value)}`);
    commit();
  }
  return { refused, box: { value: text, onChangeText: type, onBlur: finishTyping, onSubmitEditing: finishTyping } };
}

export function Stepper({ label, value, min, max, disabled, save }: StepperProps) {
  const styles = useStyles(stepperStyles);
  const t = useT();
  const { shown, ask, lastAsked } = useAskedValue(value, save);
  const clamp = (wanted: number) => Math.min(Math.max(wanted, min), max);
  const canType = max - min > MOST_STEPS;
  const { refused, box } = useTypedNumber({ shown, clamp, ask });
  const step = (sign: string, by: number, stopped: boolean) => (
    <Touchable
      accessibilityRole="button"
      accessibilityLabel={`${label} ${sign}`}
      accessibilityState={{ disabled: stopped }}
      disabled={stopped}
      onPress={() => ask(clamp(lastAsked() + by))}
      style={({ pressed }) => [styles.button, pressed && styles.pressed, stopped && styles.stopped]}
    >
      <Text style={styles.sign}>{sign}</Text>
    </Touchable>
  );
  return (
    <View style={styles.control}>
      <View role="group" aria-label={label} style={[styles.box, canType && styles.typed]}>
        {step('−', -1, disabled || shown <= min)}
        {canType ? (
          <View style={styles.field}>
            <NumberInput
              inputMode="numeric"
              accessibilityLabel={label}
              editable={!disabled}
              style={styles.digits}
              invalid={refused}
              {...box}
            />
          </View>
        ) : (
          <Text accessibilityLiveRegion="polite" style={styles.value}>
            {shown}
          </Text>
        )}
        {step('+', 1, disabled || shown >= max)}
      </View>
      {refused && (
        <Note icon="alert" tone="danger">
          {t('err_wholeNumber')}
        </Note>
      )}
    </View>
  );
}
