/*
 * Draws a row of round swatches, one for each colour that printed pages can have, and reports the
 * one pressed. The chosen colour belongs to the caller: a press only calls `onChange`, and the
 * ring moves when the new `value` comes back.
 */
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { accentHex, type PageAccent, pageAccents } from '@/features/printing/settings/pageLooks';
import { ChipRow } from '@/ui/controls/ChipRow';
import { Touchable } from '@/ui/controls/Touchable';
import { themed, useStyles } from '@/ui/theme/useStyles';

interface AccentSwatchesProps {
  readonly value: PageAccent;
  readonly onChange: (accent: PageAccent) => void;
  readonly disabled?: boolean;
}

/**
 * The outer size. The border of 2 and the padding of 3 on each side leave 40 - 2 × 5 = 30 for the
 * colour itself.
 */
const SWATCH = 40;

/**
 * The ring always has its border, which is transparent until chosen, so the colour does not shrink
 * or move when selected.
 */
const swatchStyles = themed(({ borderWidth, colors, radius }) => ({
  ring: {
    width: SWATCH,
    height: SWATCH,
    padding: 3,
    borderWidth: 2,
    borderColor: 'transparent',
    borderRadius: radius.full,
  },
  chosen: { borderColor: colors.primary },
  disabled: { opacity: 0.5 },
  // Without a border, the black swatch would be invisible in the dark theme.
  colour: { flex: 1, borderWidth, borderColor: colors.borderStrong, borderRadius: radius.full },
}));

/** Chooses the colour of printed pages. */
export function AccentSwatches({ value, onChange, disabled = false }: AccentSwatchesProps) {
  const styles = useStyles(swatchStyles);
  const t = useT();
  // `disabled` is passed on three ways: to block presses, to tell screen readers, and to fade the
  // swatch. The `hitSlop` of 4 widens the touch area from 40 to 48 without changing the look.
  return (
    <ChipRow label={t('print_colour')}>
      {pageAccents.map((accent) => (
        <Touchable
          key={accent}
          accessibilityRole="button"
          accessibilityLabel={t(`settingOption_${accent}`)}
          accessibilityState={{ selected: accent === value, disabled }}
          disabled={disabled}
          hitSlop={4}
          onPress={() => onChange(accent)}
          style={[styles.ring, accent === value && styles.chosen, disabled && styles.disabled]}
        >
          <View style={[styles.colour, { backgroundColor: accentHex[accent] }]} />
        </Touchable>
      ))}
    </ChipRow>
  );
}
