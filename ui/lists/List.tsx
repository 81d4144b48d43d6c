import { FlashList, type FlashListRef } from '@shopify/flash-list';
import {
  createContext,
  type ReactElement,
  type Ref,
  useCallback,
  useContext,
  useEffect,
  useImperativeHandle,
  useLayoutEffect,
  useMemo,
  useRef,
  useState,
} from 'react';
import { Platform, useWindowDimensions, View, type ViewInstance, type ViewProps } from 'react-native';
import { useBottomRoom } from '../page/bottomRoom';
import { PAGE_WIDTH } from '../theme/pageWidth';
import { useTheme } from '../theme/ThemeProvider';
import { RowPlaceholder } from './RowPlaceholder';

export interface RowPlace {
  readonly index: number;
  /** Whether this is the first or last row of the whole list, for `useRowEdge`. */
  readonly first: boolean;
  readonly last: boolean;
}

interface ListProps<Row> {
  /** Length of the whole list, including rows that are not loaded. */
  readonly total: number;
  /**
   * Returns null for a row that is not loaded yet; a placeholder is drawn for it. Pass the same function as long as the
   * rows are unchanged, because a new one redraws all visible rows.
   */
  readonly rowAt: (index: number) => Row | null;
  readonly renderRow: (row: Row, place: RowPlace) => ReactElement;
  /** Returns a stable key for a row. Without it, adding a row would redraw all rows below. */
  readonly keyOf?: (row: Row) => string;
  /** Identifies the list with its filter and order. When it changes, the list scrolls to its top. */
  readonly listKey: string;
  /** Called with the index of the first visible row, whenever that changes. */
  readonly onVisible?: (firstVisible: number) => void;
  /** Called when the end is less than half a screen away, to load the next page. */
  readonly onNearEnd?: () => void;
  /** Drawn above the first row, and scrolls with the rows. */
  readonly header?: ReactElement | null;
  readonly footer?: ReactElement | null;
  /** Shown when the list has no rows. */
  readonly empty?: ReactElement | null;
  /** Height of a placeholder: the usual height of a row. */
  readonly rowHeight?: number;
  /** Free space below the last row, for a floating button or the page's own bar. */
  readonly bottom?: number;
}

const NOT_MAINTAINED = { disabled: true };

/** The properties of a row that FlashList reads to measure the row in a browser. */
type Measured = Pick<HTMLElement, 'clientWidth' | 'clientHeight'>;

interface CellProps extends Omit<ViewProps, 'ref'> {
  readonly ref?: Ref<Measured>;
  readonly index: number;
}

const UsualHeight = createContext(0);

/**
 * The container of each row in a browser, in place of FlashList's own container. It avoids the problems described
 * below.
 */
function BrowserCell({ ref, index, style, onLayout, ...rest }: CellProps) {
  const row = useRef<ViewInstance & Measured>(null);
  const height = useRef(useContext(UsualHeight));
  useImperativeHandle(ref, () => ({
    get clientWidth() {
      return row.current?.clientWidth ?? 0;
    },
    // Returns the last known height while another page covers the list. The real height is then 0, which would make
    // FlashList draw thousands of rows.
    get clientHeight() {
      height.current = row.current?.clientHeight || height.current;
      return height.current;
    },
  }));
  const newest = useRef(onLayout);
  // A row's size is reported a moment late. By then the row may have moved or be gone, and FlashList would fail if its
  // old `onLayout` were called.
  useLayoutEffect(() => {
    newest.current = onLayout;
    return () => {
      newest.current = undefined;
    };
  }, [onLayout]);
  // `zIndex` keeps a row from covering the border of the row above.
  return <View {...rest} ref={row} style={[style, { zIndex: -index }]} onLayout={(event) => newest.current?.(event)} />;
}
const Cell = Platform.OS === 'web' ? BrowserCell : undefined;

/** A list of any length that draws only the visible rows. Its parent needs a definite height. */
export function List<Row>(props: ListProps<Row>) {
  const { total, rowAt, renderRow, keyOf, listKey, onVisible, onNearEnd, header, footer, empty } = props;
  const { rowHeight = 72, bottom = 0 } = props;
  const { space } = useTheme();
  const room = useBottomRoom() + space[8];
  const window = useWindowDimensions();
  const [width, setWidth] = useState(window.width);
  const side = space[4] + Math.max(0, (width - PAGE_WIDTH) / 2);
  const list = useRef<FlashListRef<number>>(null);
  const lastVisible = useRef(0);
  const places = useMemo(() => Array.from({ length: total }, (_, index) => index), [total]);

  // biome-ignore lint/correctness/useExhaustiveDependencies: only another list starts from its top
  useEffect(() => {
    lastVisible.current = 0;
    list.current?.scrollToOffset({ offset: 0, animated: false });
  }, [listKey]);

  function reportVisible() {
    const first = list.current?.getFirstVisibleIndex() ?? 0;
    if (first === lastVisible.current) return;
    lastVisible.current = first;
    onVisible?.(first);
  }

  function keyAt(index: number) {
    const row = keyOf && rowAt(index);
    return keyOf && row ? keyOf(row) : String(index);
  }

  const renderItem = useCallback(
    ({ item: index }: { item: number }) => {
      const place = { index, first: index === 0, last: index === total - 1 };
      const row = rowAt(index);
      return row === null ? <RowPlaceholder {...place} height={rowHeight} /> : renderRow(row, place);
    },
    [rowAt, renderRow, rowHeight, total],
  );

  return (
    <UsualHeight value={rowHeight}>
      <FlashList
        ref={list}
        data={places}
        keyExtractor={keyAt}
        keyboardShouldPersistTaps="handled"
        // Disabled. Otherwise FlashList would scroll down when a new bill is added at the top, to keep the old rows in
        // place, and the new bill would be out of view.
        maintainVisibleContentPosition={NOT_MAINTAINED}
        onScroll={reportVisible}
        // Also called here: when rows turn out higher than their placeholders, another row becomes the first visible
        // row without scrolling.
        onCommitLayoutEffect={reportVisible}
        onEndReached={onNearEnd}
        onEndReachedThreshold={0.5}
        ListHeaderComponent={header}
        ListFooterComponent={footer}
        ListEmptyComponent={empty}
        onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
        contentContainerStyle={{ paddingHorizontal: side, paddingBottom: Math.max(bottom, room) }}
        CellRendererComponent={Cell}
        renderItem={renderItem}
      />
    </UsualHeight>
  );
}
