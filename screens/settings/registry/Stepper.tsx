import { View } from 'react-native';
import { type SaveValue, useAskedValue } from '@/features/settings/useAskedValue';
import { useSavedText } from '@/features/settings/useSavedText';
import { Touchable } from '@/ui/controls/Touchable';
import { NumberInput } from '@/ui/fields/MoneyInput';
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

const stepperStyles = themed(({ borderWidth, colors, fontSize, fontWeight, radius, target }) => ({
  box: {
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

interface TypedNumberProps extends Pick<StepperProps, 'label' | 'disabled'> {
  readonly shown: number;
  readonly clamp: (wanted: number) => number;
  readonly ask: (value: number) => void;
}

function TypedNumber({ label, disabled, shown, clamp, ask }: TypedNumberProps) {
  const styles = useStyles(stepperStyles);
  const { text, type, commit } = useSavedText(`${shown}`, async (typed) => {
    ask(clamp(Number(typed)));
    return true;
  });
  function finishTyping() {
    // An empty field gets its former number again. A number outside the range is replaced by the nearest allowed one.
    if (text !== `${shown}`) type(`${text === '' ? shown : clamp(Number(text))}`);
    commit();
  }
  return (
    <View style={styles.field}>
      <NumberInput
        inputMode="numeric"
        accessibilityLabel={label}
        editable={!disabled}
        style={styles.digits}
        value={text}
        onChangeText={(typed) => type(typed.replace(/\D/g, ''))}
        onBlur={finishTyping}
        onSubmitEditing={finishTyping}
      />
    </View>
  );
}

export function Stepper({ label, value, min, max, disabled, save }: StepperProps) {
  const styles = useStyles(stepperStyles);
  const { shown, ask, lastAsked } = useAskedValue(value, save);
  const clamp = (wanted: number) => Math.min(Math.max(wanted, min), max);
  const canType = max - min > MOST_STEPS;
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
    <View role="group" aria-label={label} style={[styles.box, canType && styles.typed]}>
      {step('−', -1, disabled || shown <= min)}
      {canType ? (
        <TypedNumber {...{ label, disabled, shown, clamp, ask }} />
      ) : (
        <Text accessibilityLiveRegion="polite" style={styles.value}>
          {shown}
        </Text>
      )}
      {step('+', 1, disabled || shown >= max)}
    </View>
  );
}
