/*
 * Draws the large round microphone button and, while it is on, a soft ring behind it that grows
 * with the loudness. It keeps no state: each new level arrives as a prop and gives a new ring
 * size.
 */
import { View } from 'react-native';
import { Touchable } from '../controls/Touchable';
import { Icon } from '../theme/Icon';
import { useTheme } from '../theme/ThemeProvider';
import { themed, useStyles } from '../theme/useStyles';

interface BigMicProps {
  /** Loudness from 0 to 1. */
  readonly level: number;
  readonly label: string;
  /**
   * Shows the ring and switches the button to the danger colours. When false, the level has no
   * visible effect.
   */
  readonly on: boolean;
  readonly onPress: () => void;
}

/**
 * Wider than the button's 88, so a rim of 4 shows on each side even in silence.
 */
const RING_AT_REST = 96;
const RING_GROWTH = 32;
/** Loudness at which the ring is largest. A normal voice reaches about a quarter of the microphone's maximum. */
const FULL_LEVEL = 0.25;

/**
 * The square is as large as the ring can get, 96 + 32 = 128, so a growing ring never moves its
 * surroundings. The ring is positioned absolutely to lie behind the button, not beside it.
 */
const micStyles = themed(({ colors, radius }) => {
  const centred = { alignItems: 'center', justifyContent: 'center' } as const;
  return {
    square: { ...centred, width: RING_AT_REST + RING_GROWTH, height: RING_AT_REST + RING_GROWTH },
    ring: { position: 'absolute', borderRadius: radius.full, backgroundColor: colors.primarySoft },
    button: { ...centred, width: 88, height: 88, borderRadius: radius.full },
    on: { backgroundColor: colors.danger },
    off: { backgroundColor: colors.primary },
    pressed: { opacity: 0.85 },
  };
});

export function BigMic({ level, label, on, onPress }: BigMicProps) {
  const styles = useStyles(micStyles);
  const { colors } = useTheme();
  // A level of 0.1 gives 0.1 / 0.25 = 0.4 of the growth, rounded to 13, so a diameter of 109. From
  // 0.25 upwards `Math.min` holds it at 128.
  const diameter = RING_AT_REST + Math.round(RING_GROWTH * Math.min(1, level / FULL_LEVEL));
  return (
    <View style={styles.square}>
      {on && <View style={[styles.ring, { width: diameter, height: diameter }]} />}
      <Touchable
        accessibilityRole="button"
        accessibilityLabel={label}
        testID="assistant-bigmic"
        onPress={onPress}
        style={({ pressed }) => [styles.button, on ? styles.on : styles.off, pressed && styles.pressed]}
      >
        <Icon name="mic" size={40} color={on ? colors.onDanger : colors.onPrimary} />
      </Touchable>
    </View>
  );
}
