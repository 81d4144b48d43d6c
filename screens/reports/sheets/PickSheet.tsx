import type { NamedChoice } from '@/features/reports/model/reportFilters';
import { SearchField } from '@/ui/fields/SearchField';
import { Sheet } from '@/ui/sheets/Sheet';
import { Icon } from '@/ui/theme/Icon';
import { PickRows, type PickRowsProps, useFirstRow } from '../../shared/fields/PickRows';

export interface PickSheetProps<Row> extends Partial<Pick<PickRowsProps, 'fetching' | 'failed'>> {
  readonly open: boolean;
  readonly title: string;
  readonly placeholder: string;
  readonly query: string;
  readonly onQuery: (text: string) => void;
  readonly rows: readonly Row[];
  /** Shown if no record matches. */
  readonly empty: string;
  /** The entry that clears the current choice. */
  readonly clear?: { readonly label: string; readonly onPress: () => void } | null;
  readonly onPick: (row: Row) => void;
  readonly onClose: () => void;
}

/** Picks a record by its name, and then closes. */
export function PickSheet<Row extends NamedChoice>(props: PickSheetProps<Row>) {
  const {
    open,
    title,
    placeholder,
    query,
    onQuery,
    rows,
    empty,
    clear,
    onPick,
    onClose,
    fetching = false,
    failed,
  } = props;
  const { first, toFirst } = useFirstRow(fetching);
  const andClose = (action: () => void) => () => {
    action();
    onClose();
  };
  const matches = rows.map((row) => ({ id: row.id, title: row.name, onPress: andClose(() => onPick(row)) }));
  const clearRow = clear && {
    id: '',
    title: clear.label,
    right: <Icon name="x" size={20} />,
    onPress: andClose(clear.onPress),
  };
  const top = (
    <SearchField autoFocus placeholder={placeholder} value={query} onChangeText={onQuery} onSubmitEditing={toFirst} />
  );
  return (
    <Sheet open={open} title={title} top={top} onClose={onClose}>
      {/* The entry that clears the choice is hidden during a search: Enter moves the focus to the first row, which must
          be a match. */}
      <PickRows
        rows={clearRow && !query ? [clearRow, ...matches] : matches}
        none={empty}
        first={first}
        fetching={fetching}
        failed={failed}
      />
    </Sheet>
  );
}
