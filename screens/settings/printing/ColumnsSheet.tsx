/*
 * Edits a list of columns in local state and hands the whole list to `onSave` when the sheet is
 * saved. Switches and text boxes replace one entry of that list through `change`, and the arrows
 * reorder it through `withMoved`. The order of the array is the order of the rows, so position
 * serves as the address of a column during an edit. Closing without saving leaves the caller's
 * `columns` as they were.
 */
import { useState } from 'react';
import { View } from 'react-native';
import { useT } from '@/core/messages/useT';
import { useLayoutClass } from '@/core/theme/accessors';
import { type ColumnSetting, columnLabelId } from '@/features/printing/settings/columnSetting';
import { arrangedColumns, withMoved } from '@/features/settings/printing/printChoices';
import type { SaveValue } from '@/features/settings/useAskedValue';
import { ThemedSwitch } from '@/ui/controls/ThemedSwitch';
import { Touchable } from '@/ui/controls/Touchable';
import { Input } from '@/ui/fields/Input';
import { Text } from '@/ui/text/Text';
import { Icon } from '@/ui/theme/Icon';
import { themed, useStyles } from '@/ui/theme/useStyles';
import { SavingSheet } from '../blocks/SavingSheet';

interface ColumnsSheetProps {
  readonly columns: readonly ColumnSetting[];
  /** Only these columns are shown and saved. */
  readonly keys?: readonly ColumnSetting['key'][];
  /**
   * Receives the full edited list in its new order, including the columns that are switched off,
   * not just the entries that changed.
   */
  readonly onSave: SaveValue<readonly ColumnSetting[]>;
  readonly onClose: () => void;
}

const columnStyles = themed(({ space, target }) => ({
  rows: { gap: space[2] },
  row: { flexDirection: 'row', alignItems: 'flex-end', gap: space[2] },
  // Centres the switch and the arrows on the text field.
  level: { flexDirection: 'row', alignItems: 'center', height: target.min },
  texts: { flex: 1, flexDirection: 'row', alignItems: 'center', gap: space[2] },
  // On a phone, the column's usual name is above the text box for its printed name: one line has no room for both.
  stacked: { flex: 1, gap: 2 },
  name: { width: 160 },
  fill: { flex: 1 },
  move: { width: 40, height: 40, alignItems: 'center', justifyContent: 'center' },
  stopped: { opacity: 0.3 },
}));

/**
 * Chooses, renames and sorts the columns of the printed item table. It edits a copy that is made when the sheet opens.
 */
export function ColumnsSheet({ columns, keys = arrangedColumns.page, onSave, onClose }: ColumnsSheetProps) {
  const styles = useStyles(columnStyles);
  const t = useT();
  // In the compact class the usual name sits above the text box; in the other classes it gets a
  // fixed width beside it and the box fills the rest.
  const wide = useLayoutClass() !== 'compact';
  // The order comes from `columns`, not from `keys`, so an earlier arrangement survives. A key
  // that is missing from `columns` gets no row. The initializer runs once per mount, so later
  // changes of the props do not overwrite what the user is editing.
  const [list, setList] = useState<readonly ColumnSetting[]>(() => columns.filter(({ key }) => keys.includes(key)));
  // Builds on the latest state, so two quick changes do not undo one another. The other entries
  // keep their identity and only the one at `at` is copied.
  const change = (at: number, changes: Partial<ColumnSetting>) =>
    setList((last) => last.map((column, place) => (place === at ? { ...column, ...changes } : column)));

  // Makes one arrow button; `by` is -1 for up and 1 for down. An arrow is disabled when no
  // neighbour exists on that side: with three columns, the first row looks up `list[-1]` and the
  // last row `list[3]`, and both are undefined.
  function mover(at: number, by: 1 | -1) {
    const disabled = !list[at + by];
    return (
      <Touchable
        accessibilityRole="button"
        accessibilityLabel={t(by < 0 ? 'print_moveUp' : 'print_moveDown')}
        accessibilityState={{ disabled }}
        disabled={disabled}
        style={[styles.move, disabled && styles.stopped]}
        onPress={() => setList(withMoved(list, at, by))}
      >
        <Icon name={by < 0 ? 'arrow-up' : 'arrow-down'} size={20} />
      </Touchable>
    );
  }

  return (
    <SavingSheet label="print_done" title={t('print_itemColumns')} save={() => onSave(list)} onClose={onClose}>
      <Text variant="caption">{t('helpPrint_itemColumns')}</Text>
      <View style={styles.rows}>
        {list.map(({ key, on, label }, at) => {
          // The usual name labels the row and stands in as the placeholder while the printed label
          // is empty. The switch of the `name` column is locked, but that column can still be
          // renamed and moved.
          const name = t(columnLabelId(key));
          return (
            <View key={key} role="group" aria-label={name} style={styles.row}>
              <View style={styles.level}>
                <ThemedSwitch
                  label={name}
                  value={on}
                  disabled={key === 'name'}
                  onChange={(next) => change(at, { on: next })}
                />
              </View>
              <View style={wide ? styles.texts : styles.stacked}>
                <Text variant="label" numberOfLines={1} style={wide && styles.name}>
                  {name}
                </Text>
                <View style={wide && styles.fill}>
                  <Input
                    accessibilityLabel={t('print_columnLabel')}
                    value={label}
                    placeholder={name}
                    onChangeText={(text) => change(at, { label: text })}
                  />
                </View>
              </View>
              <View style={styles.level}>
                {mover(at, -1)}
                {mover(at, 1)}
              </View>
            </View>
          );
        })}
      </View>
    </SavingSheet>
  );
}
