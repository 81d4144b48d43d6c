import { type ReactNode, useEffect, useState } from 'react';
import { KeyboardAvoidingView, Platform, ScrollView, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useOnlyReads } from '@/core/app/accessors';
import { ErrorMarksContext, useErrorReveal } from '../fields/errorReveal';
import { Frozen } from '../fields/Frozen';
import { SnackbarHost } from '../sheets/SnackbarHost';
import { guardTap } from '../sheets/TapGuard';
import { EDITOR_WIDTH } from '../theme/pageWidth';
import { useTheme } from '../theme/ThemeProvider';
import { themed, useStyles } from '../theme/useStyles';
import { useBottomRoom } from './bottomRoom';
import { Footer } from './Footer';
import { FormScrollContext } from './keepInView';
import { PageHeader, type PageHeaderProps } from './PageHeader';

export interface EditorFrameProps extends PageHeaderProps {
  readonly children?: ReactNode;
  /**
   * Stays visible below the form. Holds the buttons, with the main button last, and can also show e.g. totals. Put
   * several buttons into a `SideBySide`.
   */
  readonly footer?: ReactNode;
  /** True while a save runs: the form then takes no input. */
  readonly busy?: boolean;
  /** Number of refused saves. Each time it rises, the form scrolls to the first error. */
  readonly refusals?: number;
}

/** Tells the app's keyboard shortcuts in a browser that a form is open. */
const editorMark: object | false = Platform.OS === 'web' && { dataSet: { editor: '' } };

const frameStyles = themed(({ borderWidth, colors, space }) => {
  const column = { width: '100%', maxWidth: EDITOR_WIDTH, alignSelf: 'center', paddingHorizontal: space[4] } as const;
  return {
    page: { flex: 1, backgroundColor: colors.bg },
    header: { ...column, paddingVertical: space[3] },
    content: { ...column, paddingBottom: space[8] },
    fields: { gap: space[4] },
    bar: { backgroundColor: colors.surface, borderTopWidth: borderWidth, borderTopColor: colors.border },
    footer: { ...column, gap: space[2], paddingVertical: space[3] },
  };
});

/** The frame of a full-screen form. Title and buttons stay visible while the fields scroll. */
export function EditorFrame({ children, footer, busy = false, refusals = 0, ...header }: EditorFrameProps) {
  const styles = useStyles(frameStyles);
  const { space } = useTheme();
  const { top } = useSafeAreaInsets();
  const room = useBottomRoom();
  const onlyReads = useOnlyReads();
  const { marks, scroll } = useErrorReveal(refusals);
  const [barHeight, setBarHeight] = useState(0);
  // When the form closes, blocks the second tap of a double tap. Otherwise a double tap on "Save" could also save the
  // form below.
  useEffect(() => guardTap, []);
  return (
    <KeyboardAvoidingView role="main" behavior="padding" {...editorMark} style={[styles.page, { paddingTop: top }]}>
      <View style={styles.header}>
        <PageHeader {...header} />
      </View>
      <ScrollView ref={scroll} keyboardShouldPersistTaps="handled" contentContainerStyle={styles.content}>
        <ErrorMarksContext value={marks}>
          <Frozen frozen={busy || onlyReads} style={styles.fields}>
            <FormScrollContext value={scroll}>{children}</FormScrollContext>
          </Frozen>
        </ErrorMarksContext>
      </ScrollView>
      {footer && !onlyReads && (
        <View
          style={[styles.bar, { paddingBottom: room }]}
          onLayout={(event) => setBarHeight(event.nativeEvent.layout.height)}
        >
          <Footer style={styles.footer}>{footer}</Footer>
        </View>
      )}
      <SnackbarHost bottom={barHeight + space[3]} />
    </KeyboardAvoidingView>
  );
}
