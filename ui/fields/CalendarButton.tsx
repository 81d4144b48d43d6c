/*
 * Adds a button that opens a calendar in a sheet, to choose a day or a month. `useDatePicker` gets
 * the field's value and callback, and returns one object with the cells, the title, the open flag
 * and the functions that change them. That object is handed down to the grid and its cells, which
 * keep no state of their own. A press on a cell passes its date to `picker.pick`, through which it
 * reaches the field.
 */
import { View } from 'react-native';
import type { CalendarCell, PickerMode } from '@/core/calendar/calendar';
import { type DatePicker, useDatePicker } from '@/core/calendar/datePicker';
import { useT } from '@/core/messages/useT';
import { Button } from '../controls/Button';
import { Touchable } from '../controls/Touchable';
import { Sheet } from '../sheets/Sheet';
import { Text } from '../text/Text';
import { themed, useStyles } from '../theme/useStyles';

export interface CalendarButtonProps {
  readonly mode: PickerMode;
  /** The field's date as YYYY-MM-DD. Any other text counts as no date. */
  readonly value: string | null;
  /**
   * Gets a full date in both modes. A month is passed on as its first day, e.g. 2026-08-01.
   */
  readonly onPick: (iso: string) => void;
  /** The label of the date field beside the button. */
  readonly label: string;
  readonly disabled?: boolean;
}

const calendarStyles = themed(({ colors, fontWeight, radius, target }) => ({
  head: { flexDirection: 'row', alignItems: 'center' },
  title: { flex: 1, textAlign: 'center', fontVariant: ['tabular-nums'] },
  // Always six weeks high. Otherwise the arrows would move when a month with fewer weeks is shown.
  weeks: { minHeight: 6 * target.min },
  row: { flexDirection: 'row' },
  place: { flex: 1, minHeight: target.min, alignItems: 'center', justifyContent: 'center', borderRadius: radius.md },
  weekday: { flex: 1, textAlign: 'center' },
  today: { borderWidth: 2, borderColor: colors.primary },
  selected: { backgroundColor: colors.primary },
  pressed: { backgroundColor: colors.surfaceMuted },
  digits: { fontVariant: ['tabular-nums'] },
  selectedLabel: { color: colors.onPrimary, fontWeight: fontWeight.semibold },
}));

/**
 * A number alone says little to a screen reader, so the title is added: `29` under `Feb 2024` is
 * read as `29 Feb 2024`. The selected style comes after the pressed one and wins over it, and
 * today's border is left out when today is selected.
 */
function Cell({ cell, picker }: { cell: CalendarCell; picker: DatePicker }) {
  const styles = useStyles(calendarStyles);
  return (
    <Touchable
      accessibilityRole="button"
      accessibilityLabel={`${cell.label} ${picker.title}`}
      accessibilityState={{ selected: cell.selected }}
      onPress={() => picker.pick(cell.iso)}
      style={({ pressed }) => [
        styles.place,
        pressed && styles.pressed,
        cell.selected ? styles.selected : cell.today && styles.today,
      ]}
    >
      <Text style={[styles.digits, cell.selected && styles.selectedLabel]}>{cell.label}</Text>
    </Touchable>
  );
}

/**
 * Draws days and months with the same grid. A place without a cell still gets an empty view of the
 * same size, so that the days of a partly filled week stay under their weekdays. The title is a
 * live region, so a screen reader reads it out when an arrow changes it.
 */
function Calendar({ picker }: { picker: DatePicker }) {
  const styles = useStyles(calendarStyles);
  const columns = picker.mode === 'day' ? 7 : 3;
  // Cuts the flat list into rows: with 7 columns, row 1 takes the cells 7 to 13. The number of
  // cells must be a multiple of the columns, because `Array.from` rounds a fractional length down
  // and the last cells would be lost.
  const rows = Array.from({ length: picker.cells.length / columns }, (_, row) =>
    picker.cells.slice(row * columns, (row + 1) * columns),
  );
  return (
    <View>
      <View style={styles.head}>
        <Button variant="ghost" icon="chevron-left" accessibilityLabel={picker.prevLabel} onPress={picker.prev} />
        <Text variant="heading" accessibilityLiveRegion="polite" style={styles.title}>
          {picker.title}
        </Text>
        <Button variant="ghost" icon="chevron-right" accessibilityLabel={picker.nextLabel} onPress={picker.next} />
      </View>
      <View aria-hidden importantForAccessibility="no-hide-descendants" style={styles.row}>
        {picker.weekdays.map((name) => (
          <Text key={name} variant="caption" style={styles.weekday}>
            {name}
          </Text>
        ))}
      </View>
      <View style={picker.mode === 'day' && styles.weeks}>
        {rows.map((cells, row) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: a week is its place in the grid
          <View key={row} style={styles.row}>
            {cells.map((cell, column) =>
              cell ? (
                <Cell key={cell.iso} cell={cell} picker={picker} />
              ) : (
                // biome-ignore lint/suspicious/noArrayIndexKey: an empty place has nothing else
                <View key={column} style={styles.place} />
              ),
            )}
          </View>
        ))}
      </View>
    </View>
  );
}

/** Opens a calendar for the date field beside it. */
export function CalendarButton({ mode, value, onPick, label, disabled = false }: CalendarButtonProps) {
  const t = useT();
  // Holds the open flag for both the button and the sheet. Nothing in this component closes the
  // sheet after a pick, so the picker has to clear the flag itself.
  const picker = useDatePicker({ mode, value, onPick });
  return (
    <>
      <Button
        variant="ghost"
        icon="calendar"
        accessibilityLabel={t('dp_open', { label })}
        disabled={disabled}
        onPress={() => picker.setOpen(true)}
      />
      <Sheet open={picker.open} title={label} onClose={() => picker.setOpen(false)}>
        <Calendar picker={picker} />
      </Sheet>
    </>
  );
}
