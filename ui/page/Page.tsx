import { type ReactNode, useCallback, useEffect, useState } from 'react';
import { View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { FAB_ROOM, Fab, type FabProps } from '../controls/Fab';
import { SnackbarHost } from '../sheets/SnackbarHost';
import { guardTap } from '../sheets/TapGuard';
import { PAGE_WIDTH } from '../theme/pageWidth';
import { useTheme } from '../theme/ThemeProvider';
import { themed, useStyles } from '../theme/useStyles';
import { useTightWindow } from '../theme/useTightWindow';
import { BesideFabContext } from './besideFab';

interface PageProps {
  /** Stays visible while the page scrolls, e.g. a `PageHeader` and a hub's tabs. */
  readonly header?: ReactNode;
  /** Fills the rest of the page and scrolls by itself, e.g. a `List` or a `PageBody`. */
  readonly children?: ReactNode;
  readonly fab?: FabProps | false | null;
}

const pageStyles = themed(({ colors, space }) => ({
  page: { flex: 1, backgroundColor: colors.bg },
  header: {
    gap: space[3],
    width: '100%',
    maxWidth: PAGE_WIDTH,
    alignSelf: 'center',
    paddingHorizontal: space[4],
    paddingBottom: space[3],
  },
  compact: { gap: space[2], paddingBottom: space[2] },
  rest: { flex: 1 },
}));

/** The frame of a hub, a list or a record's page, with a floating button and the snackbar. */
export function Page({ header, children, fab }: PageProps) {
  const styles = useStyles(pageStyles);
  // When the page closes, blocks the second tap of a double tap. Otherwise a double tap on "Delete" could also open a
  // row of the list below.
  useEffect(() => guardTap, []);
  const tight = useTightWindow();
  const paddingTop = useSafeAreaInsets().top + useTheme().space[3];
  const [beside, setBeside] = useState(0);
  const enter = useCallback(() => {
    setBeside((count) => count + 1);
    return () => setBeside((count) => count - 1);
  }, []);
  return (
    <View role="main" style={[styles.page, { paddingTop }]}>
      {header && <View style={[styles.header, tight && styles.compact]}>{header}</View>}
      <View style={styles.rest}>
        <BesideFabContext value={enter}>{children}</BesideFabContext>
      </View>
      {fab && <Fab {...fab} short={beside > 0} />}
      <SnackbarHost bottom={fab ? FAB_ROOM : undefined} />
    </View>
  );
}
