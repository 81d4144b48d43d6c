import { StyleSheet, View } from 'react-native';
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

export interface FabProps {
  readonly label: string;
  readonly icon?: IconName;
  readonly onPress: () => void;
  /** Shows only the icon, without the label. */
  readonly short?: boolean;
}

const fabStyles = themed(({ radius, space }) => ({
  layer: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'flex-end', pointerEvents: 'box-none' },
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

/** The floating button at the bottom of a page, e.g. to add a record to a list. */
export function Fab({ label, icon = 'plus', short = false, onPress }: FabProps) {
  const styles = useStyles(fabStyles);
  const marginBottom = useBottomRoom() + useTheme().space[4];
  return (
    <View style={styles.layer}>
      <View style={[styles.row, { marginBottom }]}>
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
