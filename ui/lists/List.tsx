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
  /** The ends of the whole list, for `useRowEdge`. */
  readonly first: boolean;
  readonly last: boolean;
}

interface ListProps<Row> {
  /** Length of the whole list, however little of it is loaded. */
  readonly total: number;
  /** Null for a row that is not loaded: its place is kept. Another function draws all rows in view again. */
  readonly rowAt: (index: number) => Row | null;
  readonly renderRow: (row: Row, place: RowPlace) => ReactElement;
  /** Tells the rows apart: those that a new one pushes down then keep their drawing. */
  readonly keyOf?: (row: Row) => string;
  /** Names the list with its filter and order: another one is shown from its top. */
  readonly listKey: string;
  /** Hears of the first row in view, whenever it changes. */
  readonly onVisible?: (firstVisible: number) => void;
  /** The end is less than half a screen away: for a list that grows page by page. */
  readonly onNearEnd?: () => void;
  /** Scrolls with the rows. */
  readonly header?: ReactElement | null;
  readonly footer?: ReactElement | null;
  /** Stands in for the rows when there are none. */
  readonly empty?: ReactElement | null;
  /** Of a row that is not loaded yet: as high as most rows are. */
  readonly rowHeight?: number;
  /** Lets the last row clear a floating button or a bar of the page's own. */
  readonly bottom?: number;
}

const HELD = { disabled: true };

/** What the list reads of a row that it measures in a browser. */
type Measured = Pick<HTMLElement, 'clientWidth' | 'clientHeight'>;

interface CellProps extends Omit<ViewProps, 'ref'> {
  readonly ref?: Ref<Measured>;
  readonly index: number;
}

const UsualHeight = createContext(0);

/**
 * The list places rows to within a pixel. In a browser that is a whole border: the row above keeps its own in view.
 *
 * Under another page a browser gives every row the height 0, and the list would fill its window with thousands of them, and
 * lose its place. So a row keeps the height that it was last seen with.
 *
 * It also measures a row a moment after it has noticed its new size. By then the row may have moved up over a deleted one, or
 * be gone, and the list would fail on the place where it was.
 */
function BrowserCell({ ref, index, style, onLayout, ...rest }: CellProps) {
  const row = useRef<ViewInstance & Measured>(null);
  const height = useRef(useContext(UsualHeight));
  useImperativeHandle(ref, () => ({
    get clientWidth() {
      return row.current?.clientWidth ?? 0;
    },
    get clientHeight() {
      height.current = row.current?.clientHeight || height.current;
      return height.current;
    },
  }));
  const newest = useRef(onLayout);
  useLayoutEffect(() => {
    newest.current = onLayout;
    return () => {
      newest.current = undefined;
    };
  }, [onLayout]);
  return <View {...rest} ref={row} style={[style, { zIndex: -index }]} onLayout={(event) => newest.current?.(event)} />;
}
const Cell = Platform.OS === 'web' ? BrowserCell : undefined;

/** A list of any length, of which only the rows in view are drawn. It needs a parent of a definite height. */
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
        // Rows that join above must not make the list jump to where it was.
        maintainVisibleContentPosition={HELD}
        onScroll={reportVisible}
        // Rows that turn out higher than their placeholders also move others into view.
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
