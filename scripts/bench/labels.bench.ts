import { buildLabelSheet } from '@/printing/labels/labelSheet';
import { resolveLabelSize } from '@/printing/labels/labelSizes';
import { labelSvg } from '@/printing/labels/labelSvg';
import { renderLabelsHtml } from '@/printing/labels/labelsHtml';
import { renderTspl } from '@/printing/labels/tspl';
import { measure } from './measure';

const content = { header: 'Shanti Stores', code: 'ITM0001', lines: ['Rice', 'Sale Price: 49.5'] };
const roll = resolveLabelSize('label', '', []);
const copies = (count: number) => buildLabelSheet(roll, [{ content, count }]);

// Writing the printer's commands should take at most twenty times as long as arranging the labels.
const longest = copies(99_999);
await measure(
  'the commands for 99,999 equal labels beside placing them',
  () => renderTspl(longest),
  () => copies(99_999),
);

const [pages, drawn] = [copies(5000), labelSvg(roll.widthMm, roll.heightMm, content)];
await measure(
  'pages of 5,000 equal labels beside joining as many copies of one drawing',
  () => renderLabelsHtml(pages),
  () => Array(pages.total).fill(drawn).join(''),
);
