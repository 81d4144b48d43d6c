import { fireEvent, render, screen } from '@testing-library/react';
import { type ReactNode, useState } from 'react';
import { expect, test } from 'vitest';
import { english } from '@/core/messages/english';
import { createFormatter } from '@/core/messages/formatter';
import { FormatterContext } from '@/core/messages/useT';
import { InCore } from '@/core/testing';
import type { FilterColumn } from '@/features/shared/lists/columnFilters';
import { useColumnFilters } from '@/features/shared/lists/useColumnFilters';
import { ColumnFilterChip } from './ColumnFilterChip';
import { ColumnFilterSheet } from './ColumnFilterSheet';

const texts = {
  ...english,
  cf_all: 'All',
  cf_apply: 'Apply',
  cf_clear: 'Clear',
  cf_errRange: 'Ends before it begins',
  cf_from: 'From',
  cf_number: 'Amount',
  cf_range: 'Between',
  cf_to: 'To',
};
const formatter = createFormatter('en', texts);

const columns: FilterColumn[] = [
  { id: 'total', label: 'ptx_colTotal', kind: 'number' },
  { id: 'balance', label: 'ptx_colBalance', kind: 'number' },
  { id: 'status', label: 'ptx_colStatus', kind: 'status', options: [{ id: 'paid', label: 'Paid' }] },
];

function FilterBar() {
  const { get, set } = useColumnFilters();
  const [col, setCol] = useState<FilterColumn | null>(null);
  return (
    <>
      {columns.map((column) => (
        <ColumnFilterChip key={column.id} col={column} current={get(column.id)} onPress={() => setCol(column)} />
      ))}
      <ColumnFilterSheet
        col={col}
        current={col && get(col.id)}
        onApply={(filter) => col && set(col.id, filter)}
        onClose={() => setCol(null)}
      />
    </>
  );
}

const App = ({ children }: { children?: ReactNode }) => (
  <InCore>
    <FormatterContext value={formatter}>{children}</FormatterContext>
  </InCore>
);

// Buttons are found by their text: a search by role checks the styles of the whole page, which is slow.
const press = (label: string) => fireEvent.click(screen.getByText(label));
const type = (label: string, text: string) =>
  fireEvent.change(screen.getByLabelText(label), { target: { value: text } });

test('a range filter is applied, changed and cleared', () => {
  render(<FilterBar />, { wrapper: App });
  press('Total');
  type('Amount', '500');
  press('Between');
  type('To', '100');
  expect(screen.getAllByText('Ends before it begins')).toHaveLength(1);
  press('Apply');
  type('To', '900');
  press('Apply');
  expect(screen.queryByLabelText('From')).toBeNull();

  // The filter of another column starts empty.
  press(texts.ptx_colBalance);
  expect(screen.getByLabelText<HTMLInputElement>('Amount').value).toBe('');
  press('Apply');

  press('Total 500 – 900');
  expect(screen.getByLabelText<HTMLInputElement>('From').value).toBe('500');
  press('Clear');
  expect(screen.getByText('Total')).toBeTruthy();
});

test('the filter of a status column takes one choice or all', () => {
  render(<FilterBar />, { wrapper: App });
  press('Status');
  press('Paid');
  press('Apply');
  press('Status: Paid');
  press('All');
  press('Apply');
  expect(screen.getByText('Status')).toBeTruthy();
});
