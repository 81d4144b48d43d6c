/*
 * Types each search into a rendered `OptionSheet` and checks which options stay visible, once per
 * locale. The sheet has a search box only for more than 12 options, so the states must make the
 * list long enough.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { createFormatter } from '@/core/messages/formatter';
import { stateOptions, unitOption } from '@/core/messages/gstNames';
import type { Locale } from '@/core/messages/locales';
import { messages } from '@/core/messages/messages';
import { FormatterContext } from '@/core/messages/useT';
import { InCore } from '@/core/testing';
import { OptionSheet } from './OptionSheet';

const units = [
  { code: 'KGS', name: 'Kilograms' },
  { code: 'DOZ', name: 'Dozens' },
  // Units that the shop has named itself: "Sack, large" replaces the name "Bags" of the GST unit BAG, and the shop's
  // own unit BX has the same name as the GST unit BOX.
  { code: 'BAG', name: 'Sack, large' },
  { code: 'BX', name: 'Box' },
];

/**
 * Matched by position with the expected names below: 'kilo' and 'किलोग्राम' must both find
 * Kilograms. 'मिजोरम' omits the dot of 'मिज़ोरम', and the escape is the single-character form of
 * 'ढ़', which can also be written as two.
 */
const searches = ['rajas', 'राज', 'मिजोरम', 'चंडीग\u095d', 'kilo', 'किलोग्राम', 'दर्जन', 'sack', 'bx'];

test.each<[Locale, string[]]>([
  ['en', 'Rajasthan|Rajasthan|Mizoram|Chandigarh|Kilograms|Kilograms|Dozens|Sack, large|Box'.split('|')],
  ['hi', 'राजस्थान|राजस्थान|मिज़ोरम|चंडीगढ़|किलो|किलो|दर्जन|Sack, large|Box'.split('|')],
])("states and units are found in English and Hindi, also by the shop's own names: %s", (locale, names) => {
  const formatter = createFormatter(locale, messages[locale]);
  const { t } = formatter;
  const options = [...stateOptions(t), ...units.map((unit) => ({ value: unit.code, ...unitOption(unit, t) }))];
  render(
    <FormatterContext value={formatter}>
      <OptionSheet open title="" options={options} onPick={vi.fn()} onClose={vi.fn()} />
    </FormatterContext>,
    { wrapper: InCore },
  );
  const found = searches.map((text) => {
    fireEvent.change(screen.getByPlaceholderText(t('search')), { target: { value: text } });
    // A label counts as found only if a text on screen equals it in full.
    return options.filter(({ label }) => screen.queryByText(label)).map(({ label, subtitle }) => [label, subtitle]);
  });
  // Exactly one option may remain per search, with the name as its label or its subtitle.
  expect(found).toEqual(names.map((name) => [expect.arrayContaining([name])]));
});
