import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { parseQty } from '@/features/stock/parseQty';
import { stepQty } from '@/features/stock/tracking/stepQty';
import { Button } from '@/ui/controls/Button';
import { NumberInput } from '@/ui/fields/MoneyInput';
import { themed, useStyles } from '@/ui/theme/useStyles';

interface QtyStepperProps {
  readonly value: string;
  readonly onChange: (text: string) => void;
  /** For screen readers only. */
  readonly label: string;
  readonly invalid?: boolean;
}

const stepperStyles = themed(({ space }) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: space[2] },
  field: { width: 96 },
  digits: { textAlign: 'center' },
}));

/** A text box for a quantity, with buttons for one more and one less. */
export function QtyStepper({ value, onChange, label, invalid = false }: QtyStepperProps) {
  const styles = useStyles(stepperStyles);
  const t = useT();
  return (
    <View style={styles.row}>
      <Button
        variant="secondary"
        icon="minus"
        accessibilityLabel={`${label} −1`}
        disabled={!parseQty(value)?.gt(0)}
        onPress={() => onChange(stepQty(value, -1))}
      />
      <View style={styles.field}>
        <NumberInput
          accessibilityLabel={label}
          placeholder={t('bs_qty')}
          invalid={invalid}
          style={styles.digits}
          value={value}
          onChangeText={onChange}
        />
      </View>
      <Button
        variant="secondary"
        icon="plus"
        accessibilityLabel={`${label} +1`}
        onPress={() => onChange(stepQty(value, 1))}
      />
    </View>
  );
}
