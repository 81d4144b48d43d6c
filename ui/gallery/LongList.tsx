// internal to this floor
import { useCallback, useEffect, useState } from 'react';
import { View } from 'react-native';
import { ITEMS_WINDOW, useListWindow } from '@/core/company/listWindow';
import { Input } from '../fields/Input';
import { List } from '../lists/List';
import { ListRow } from '../lists/ListRow';
import { useRowEdge } from '../lists/useRowEdge';
import { AmountText } from '../text/AmountText';
import { Icon } from '../theme/Icon';
import { useTheme } from '../theme/ThemeProvider';
import type { Samples } from './samples';

const TOTAL = 10_000;

interface Bill {
  readonly number: number;
  readonly amount: string;
}

/** Answers as late as a database does. */
function useBills(start: number) {
  const [read, setRead] = useState<{ offset: number; rows: readonly Bill[] }>({ offset: 0, rows: [] });
  useEffect(() => {
    const rows = Array.from({ length: Math.min(ITEMS_WINDOW, TOTAL - start) }, (_, index) => {
      const number = start + index;
      return { number, amount: String((number * 37) % 90_000) };
    });
    const timer = setTimeout(() => setRead({ offset: start, rows }), 40);
    return () => clearTimeout(timer);
  }, [start]);
  return read;
}

function BillRow({ bill, first, last, texts }: { bill: Bill; first: boolean; last: boolean; texts: Samples }) {
  const { colors } = useTheme();
  return (
    <View
      style={[useRowEdge(first, last), { minHeight: 72, justifyContent: 'center', backgroundColor: colors.surface }]}
    >
      <ListRow
        title={`${texts.company} ${bill.number}`}
        subtitle={texts.subtitle}
        left={<Icon name="receipt" />}
        right={<AmountText value={bill.amount} />}
        onPress={() => undefined}
      />
    </View>
  );
}

/** Ten thousand rows, for measuring how they scroll. */
export function LongList({ texts }: { texts: Samples }) {
  const { colors, space } = useTheme();
  const [search, setSearch] = useState('');
  const { start, setVisibleRange } = useListWindow(search);
  const { offset, rows } = useBills(start);
  const rowAt = useCallback((index: number) => rows[index - offset] ?? null, [offset, rows]);
  const renderRow = useCallback(
    (bill: Bill, place: { first: boolean; last: boolean }) => <BillRow bill={bill} {...place} texts={texts} />,
    [texts],
  );
  return (
    <View style={{ flex: 1, backgroundColor: colors.bg }}>
      <List
        total={TOTAL}
        rowAt={rowAt}
        renderRow={renderRow}
        listKey={search}
        onVisible={setVisibleRange}
        header={
          <View style={{ paddingVertical: space[4] }}>
            <Input value={search} onChangeText={setSearch} placeholder={texts.search} />
          </View>
        }
      />
    </View>
  );
}
