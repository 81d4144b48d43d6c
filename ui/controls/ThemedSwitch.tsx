import { Switch } from 'react-native';
import { useTheme } from '../theme/ThemeProvider';

export interface ThemedSwitchProps {
  /** Read out only: the row around the switch draws it. */
  readonly label: string;
  readonly value: boolean;
  readonly onChange: (on: boolean) => void;
  readonly disabled?: boolean;
}

/** A browser's switch is half the size of a phone's unless it is told. */
const size = { width: 48, height: 26 };

export function ThemedSwitch({ label, value, onChange, disabled = false }: ThemedSwitchProps) {
  const { colors } = useTheme();
  const inBrowser: object = { activeThumbColor: colors.surface };
  return (
    <Switch
      accessibilityLabel={label}
      value={value}
      onValueChange={onChange}
      disabled={disabled}
      trackColor={{ false: colors.borderStrong, true: colors.primary }}
      thumbColor={colors.surface}
      style={[size, disabled && { opacity: 0.5 }]}
      {...inBrowser}
    />
  );
}
