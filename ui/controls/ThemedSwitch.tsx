import { Switch } from 'react-native';
import { useTheme } from '../theme/ThemeProvider';

export interface ThemedSwitchProps {
  /** For screen readers only: the row around the switch draws the visible label. */
  readonly label: string;
  readonly value: boolean;
  readonly onChange: (on: boolean) => void;
  readonly disabled?: boolean;
}

/** Set explicitly, because the switch would otherwise be smaller in a browser than on a phone. */
const size = { width: 48, height: 26 };

export function ThemedSwitch({ label, value, onChange, disabled = false }: ThemedSwitchProps) {
  const { colors, mode } = useTheme();
  // The thumb is larger than its track. In the dark theme's surface colour, the part beyond the track would be
  // invisible on the page.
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
