import { StyleSheet, useWindowDimensions, View } from 'react-native';
import type { IconName } from '@/core/theme/icons';
import { useBottomRoom } from '../page/bottomRoom';
import { PAGE_WIDTH } from '../theme/pageWidth';
import { useTheme } from '../theme/ThemeProvider';
import { themed, useStyles } from '../theme/useStyles';
import { Button } from './Button';

/**
 * Height of the space that a list leaves free below its last row for the floating button. Snackbar messages are shown
 * above this space.
 */
export const FAB_ROOM = 88;

/** Width beside a page's content that fits the button with a short label. A longer label gets a second line. */
const ROOM_BESIDE = 180;

export interface FabProps {
  readonly label: string;
  readonly icon?: IconName;
  readonly onPress: () => void;
  /** Shows only the icon, without the label. */
  readonly short?: boolean;
}

const fabStyles = themed(({ radius, space }) => ({
  layer: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'flex-end', pointerEvents: 'box-none' },
  beside: { alignItems: 'flex-end' },
  row: {
    flexDirection: 'row',
    justifyContent: 'flex-end',
    alignItems: 'center',
    gap: space[3],
    width: '100%',
    maxWidth: PAGE_WIDTH,
    paddingHorizontal: space[4],
    pointerEvents: 'box-none',
  },
  button: {
    flexShrink: 1,
    paddingHorizontal: space[5],
    borderRadius: radius.full,
    boxShadow: '0 4px 14px rgba(0, 0, 0, 0.22)',
  },
}));

/**
 * The floating button at the bottom of a page, e.g. to add a record to a list. In a wide window it is beside the page's
 * content, where it covers no row.
 */
export function Fab({ label, icon = 'plus', short = false, onPress }: FabProps) {
  const styles = useStyles(fabStyles);
  const { space } = useTheme();
  const marginBottom = useBottomRoom() + space[4];
  const beside = (useWindowDimensions().width - PAGE_WIDTH) / 2;
  const place = beside >= ROOM_BESIDE && { maxWidth: beside, paddingHorizontal: space[2] };
  return (
    <View style={[styles.layer, place && styles.beside]}>
      <View style={[styles.row, { marginBottom }, place]}>
        <Button
          size="lg"
          icon={icon}
          label={short ? undefined : label}
          accessibilityLabel={label}
          onPress={onPress}
          style={styles.button}
        />
      </View>
    </View>
  );
}
