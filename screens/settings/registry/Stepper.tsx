import { View } from 'react-native';
import { type SaveValue, useAskedValue } from '@/features/settings/useAskedValue';
import { Touchable } from '@/ui/controls/Touchable';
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
  value: { minWidth: 28, textAlign: 'center', fontVariant: ['tabular-nums'], fontWeight: fontWeight.semibold },
}));

export function Stepper({ label, value, min, max, disabled, save }: StepperProps) {
  const styles = useStyles(stepperStyles);
  const { shown, ask, lastAsked } = useAskedValue(value, save);
  const step = (sign: string, by: number, stopped: boolean) => (
    <Touchable
      accessibilityRole="button"
      accessibilityLabel={`${label} ${sign}`}
      accessibilityState={{ disabled: stopped }}
      disabled={stopped}
      onPress={() => ask(Math.min(Math.max(lastAsked() + by, min), max))}
      style={({ pressed }) => [styles.button, pressed && styles.pressed, stopped && styles.stopped]}
    >
      <Text style={styles.sign}>{sign}</Text>
    </Touchable>
  );
  return (
    <View role="group" aria-label={label} style={styles.box}>
      {step('−', -1, disabled || shown <= min)}
      <Text accessibilityLiveRegion="polite" style={styles.value}>
        {shown}
      </Text>
      {step('+', 1, disabled || shown >= max)}
    </View>
  );
}
