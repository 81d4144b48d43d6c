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
  const { colors, mode } = useTheme();
  // The thumb is wider than its track: in the colour of a dark surface it could not be seen.
  const thumb = mode === 'dark' ? colors.text : colors.surface;
  const inBrowser: object = { activeThumbColor: thumb };
  return (
    <Switch
      accessibilityLabel={label}
      value={value}
      onValueChange={onChange}
      disabled={disabled}
      trackColor={{ false: colors.borderStrong, true: colors.primary }}
      thumbColor={thumb}
      style={[size, disabled && { opacity: 0.5 }]}
      {...inBrowser}
    />
  );
}
