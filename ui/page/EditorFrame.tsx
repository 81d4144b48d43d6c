import { type ReactNode, useEffect, useState } from 'react';
import { KeyboardAvoidingView, Platform, ScrollView, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { ErrorMarksContext, useErrorReveal } from '../fields/errorReveal';
import { Frozen } from '../fields/Frozen';
import { noteClosed, useJustClosed } from '../sheets/justClosed';
import { SnackbarHost } from '../sheets/SnackbarHost';
import { EDITOR_WIDTH } from '../theme/pageWidth';
import { useTheme } from '../theme/ThemeProvider';
import { themed, useStyles } from '../theme/useStyles';
import { useBottomRoom } from './bottomRoom';
import { Footer } from './Footer';
import { FormScrollContext } from './keepInView';
import { PageHeader, type PageHeaderProps } from './PageHeader';

export interface EditorFrameProps extends PageHeaderProps {
  readonly children?: ReactNode;
  /** Stays in view under the form: totals, and the buttons in a `SideBySide` with the main one last. */
  readonly footer?: ReactNode;
  /** While a save runs, the form takes no input. */
  readonly busy?: boolean;
  /** How many saves were refused so far: each one brings the first error into view. */
  readonly refusals?: number;
}

/** Tells the keys of a browser that a form is open. */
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

/**
 * The main button of a sheet lies over "Save", and so does the "Save" of a party or item that is added on the way: a
 * double tap on it must not save a form that is half written.
 */
function AfterOthers({ children }: { readonly children: ReactNode }) {
  useEffect(() => noteClosed, []);
  return <Frozen frozen={useJustClosed()}>{children}</Frozen>;
}

/** The frame of a form that fills the screen: its title and its buttons stay in view while the fields scroll. */
export function EditorFrame({ children, footer, busy = false, refusals = 0, ...header }: EditorFrameProps) {
  const styles = useStyles(frameStyles);
  const { space } = useTheme();
  const { top } = useSafeAreaInsets();
  const room = useBottomRoom();
  const { marks, scroll } = useErrorReveal(refusals);
  const [barHeight, setBarHeight] = useState(0);
  return (
    <KeyboardAvoidingView role="main" behavior="padding" {...editorMark} style={[styles.page, { paddingTop: top }]}>
      <View style={styles.header}>
        <PageHeader {...header} />
      </View>
      <ScrollView ref={scroll} keyboardShouldPersistTaps="handled" contentContainerStyle={styles.content}>
        <ErrorMarksContext value={marks}>
          <Frozen frozen={busy} style={styles.fields}>
            <FormScrollContext value={scroll}>{children}</FormScrollContext>
          </Frozen>
        </ErrorMarksContext>
      </ScrollView>
      {footer && (
        <View
          style={[styles.bar, { paddingBottom: room }]}
          onLayout={(event) => setBarHeight(event.nativeEvent.layout.height)}
        >
          <AfterOthers>
            <Footer style={styles.footer}>{footer}</Footer>
          </AfterOthers>
        </View>
      )}
      <SnackbarHost bottom={barHeight + space[3]} />
    </KeyboardAvoidingView>
  );
}
