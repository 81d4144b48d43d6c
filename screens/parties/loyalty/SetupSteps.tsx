import { Fragment } from 'react';
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import type { LoyaltySetup } from '@/features/parties/loyalty/useLoyaltySetup';
import { Text } from '@/ui/text/Text';
import { Icon } from '@/ui/theme/Icon';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { themed, useStyles } from '@/ui/theme/useStyles';

const stepStyles = themed(({ colors, radius, space }) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: space[2] },
  badge: {
    width: 28,
    height: 28,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.full,
    backgroundColor: colors.border,
  },
  current: { backgroundColor: colors.primary },
  done: { backgroundColor: colors.success },
  currentNumber: { color: colors.onPrimary },
  label: { flexShrink: 1 },
  other: { color: colors.textMuted },
  joint: { width: space[4], height: 2, backgroundColor: colors.borderStrong },
}));

/** Shows the steps of the setup, and which of them is the current one. */
export function SetupSteps({ steps, step: current }: Pick<LoyaltySetup, 'steps' | 'step'>) {
  const styles = useStyles(stepStyles);
  const { colors } = useTheme();
  const t = useT();
  return (
    <View style={styles.row}>
      {steps.map(({ step, label, done }) => (
        <Fragment key={step}>
          {step > 1 && <View style={styles.joint} />}
          <View style={[styles.badge, step === current && styles.current, done && styles.done]}>
            {done ? (
              <Icon name="check" size={16} color={colors.onSuccess} />
            ) : (
              <Text variant="label" allowFontScaling={false} style={step === current && styles.currentNumber}>
                {step}
              </Text>
            )}
          </View>
          <Text variant="label" style={[styles.label, step !== current && styles.other]}>
            {t(label)}
          </Text>
        </Fragment>
      ))}
    </View>
  );
}
