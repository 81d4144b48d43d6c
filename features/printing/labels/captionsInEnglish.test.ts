import { expect, test } from 'vitest';
import { createFormatter } from '@/core/messages/formatter';
import { messages } from '@/core/messages/messages';
import { barcodeCaptions, captionsInEnglish } from './captionsInEnglish';

test('a printer without Hindi letters gets every caption in English, and the rest as it was typed', () => {
  const { t } = createFormatter('hi', messages.hi);
  const captions = Object.values(barcodeCaptions).map((id) => `${t(id)}: 7`);
  const row = { key: '1', itemId: 'rice', itemName: 'चावल', labels: '1', code: 'R1', header: 'चावल' };
  const [sent] = captionsInEnglish([{ ...row, lines: [...captions, 'MRP', ''] }], t);
  expect(sent).toEqual({
    ...row,
    lines: [
      'Sale Price: 7',
      'Discount: 7',
      'MRP: 7',
      'Batch No.: 7',
      'Model No.: 7',
      'Mfg. Date: 7',
      'Exp. Date: 7',
      'Serial No.: 7',
      'MRP',
      '',
    ],
  });
});
