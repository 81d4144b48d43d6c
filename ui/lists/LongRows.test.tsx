import { render } from '@testing-library/react';
import { useLayoutEffect, useRef } from 'react';
import { View, type ViewInstance } from 'react-native';
import { expect, test } from 'vitest';
import { LongRows } from './LongRows';

const rows = Array.from({ length: 200 }, (_, n) => n);

interface FormProps {
  readonly complete: boolean;
  /** Called with the number of rows in the first render. */
  readonly onFirstDraw: (drawn: number) => void;
}

function Form({ complete, onFirstDraw }: FormProps) {
  const form = useRef<ViewInstance>(null);
  useLayoutEffect(() => {
    onFirstDraw((form.current as unknown as HTMLElement).querySelectorAll('[role=listitem]').length);
  }, [onFirstDraw]);
  return (
    <View ref={form}>
      <LongRows rows={rows} rowHeight={50} complete={complete} renderRow={(n) => <View key={n} role="listitem" />} />
    </View>
  );
}

test.each([
  ['the first 20 rows are drawn before the others', false, 20],
  ['a complete list is drawn at once', true, 200],
])('%s', (_, complete, first) => {
  const drawn: number[] = [];
  const { getAllByRole } = render(<Form complete={complete} onFirstDraw={(count) => drawn.push(count)} />);
  expect([...drawn, getAllByRole('listitem').length]).toEqual([first, 200]);
});
