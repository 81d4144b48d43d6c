import { expect, test } from 'vitest';
import { parseCustomSizes } from './customSizes';
import { fitText } from './fitText';
import { buildLabelSheet } from './labelSheet';
import { labelPresets, labelSizesFor, resolveLabelSize } from './labelSizes';
import { labelSvg } from './labelSvg';
import { renderLabelsHtml } from './labelsHtml';
import { type LabelContent, layoutLabel } from './layoutLabel';
import { roundMm } from './lengths';
import { renderTspl, tsplBytes } from './tspl';
import { fitFont, tsplText } from './tsplText';

const rice = { header: 'ABCD', code: 'ITM0001', lines: ['Rice', ' ', 'Sale Price: 49.5', ''] };
const roll = resolveLabelSize('label', '', []);
const copies = (count: number, content: LabelContent = rice) => ({ content, count });

test('each label size has its page size, and its first and last label have their positions', () => {
  const found = labelPresets.map((size) => {
    const { page, pages } = buildLabelSheet(size, [copies(70)]);
    const [first, last] = [pages[0]?.[0], pages[0]?.at(-1)];
    return [size.id, page.widthMm, page.heightMm, pages.length, first?.x, first?.y, last?.x, last?.y];
  });
  expect(found).toEqual([
    ['label_2x50x25', 102, 25, 35, 0, 0, 52, 0],
    ['label_1x100x50', 100, 50, 70, 0, 0, 0, 0],
    ['label_1x50x25', 50, 25, 70, 0, 0, 0, 0],
    ['label_2x38x25', 78, 25, 35, 0, 0, 40, 0],
    ['a4_65', 210, 297, 2, 5, 12, 167, 264],
    ['a4_48', 210, 297, 2, 5.25, 4.5, 156.75, 268.5],
    ['a4_24', 210, 297, 3, 6.5, 12.5, 139.5, 250.5],
    ['a4_12', 210, 297, 6, 3.75, 16.5, 106.25, 236.5],
  ]);
  const { pages, total } = buildLabelSheet(roll, [copies(3), copies(0), copies(-1), copies(2.9)]);
  expect([pages.map(({ length }) => length), total]).toEqual([[2, 2, 1], 5]);
});

test('invalid custom sizes are skipped, and an unavailable size falls back to the default', () => {
  const own = { id: 'a', name: 'Jar', perRow: 2, widthMm: 30, heightMm: 20 };
  const faults = [{ perRow: 6 }, { widthMm: 301 }, { heightMm: 4.9 }, { gapMm: 51 }, { widthMm: '50' }, { id: 1 }];
  const stored = [
    null,
    ...faults.map((fault) => ({ ...own, ...fault })),
    own,
    { ...own, id: 'b', perRow: 1, gapMm: 5 },
  ];
  const sizes = parseCustomSizes(JSON.stringify(stored));
  expect(sizes).toEqual([
    { ...own, gapMm: 0 },
    { ...own, id: 'b', perRow: 1, gapMm: 0 },
  ]);
  expect(['', 'x', '{}', 'null'].flatMap(parseCustomSizes)).toEqual([]);
  expect(labelSizesFor('label', sizes).at(-1)).toMatchObject({ id: 'b', name: 'Jar', rows: null, rowGapMm: 2 });
  const chosen = [resolveLabelSize('regular', 'a', sizes), resolveLabelSize('label', 'a4_24', sizes)];
  expect(chosen.map(({ id }) => id)).toEqual(['a4_65', 'label_2x50x25']);
});

test('the barcode takes the height that the texts leave', () => {
  const { texts, barcode } = layoutLabel(50, 25, { ...rice, lines: ['Rice', 'x'.repeat(60)] });
  expect(texts.map(({ role, y, text, sizeMm }) => [role, y, text, sizeMm])).toEqual([
    ['header', 1, 'ABCD', 2.83],
    ['code', 13.65, 'ITM0001', 2.83],
    ['line', 17.1, 'Rice', 2.83],
    ['line', 20.55, `${'x'.repeat(49)}…`, 1.7],
  ]);
  expect(barcode).toMatchObject({ x: 1, y: 4.45, w: 48, h: 9.2, moduleMm: 0.3967 });
  const bare = layoutLabel(50, 25, { header: ' ', code: '', lines: [] });
  expect(bare).toMatchObject({ barcode: null, texts: [{ role: 'code', y: 20.5, h: 3.5, text: '' }] });
});

test('a text shrinks before it is cut, and halves round up', () => {
  const fitted = (text: string, width: number) => Object.values(fitText(text, width, 3, 0.56));
  expect([
    fitted(' abc ', 9),
    fitted('abcdefghij', 14),
    fitted('abcdefghij', 10.08),
    fitted('abcdefg ij', 10),
    fitted('a', 0),
  ]).toEqual([
    ['abc', 3],
    ['abcdefghij', 2.5],
    ['abcdefghij', 1.8],
    ['abcdefg…', 1.8],
    ['', 3],
  ]);
  expect(fitted('a😀😀😀😀😀', 10)).toEqual(['a😀😀😀…', 1.8]);
  expect([1.005, 8.345, 1.0049].map(roundMm)).toEqual([1.01, 8.35, 1]);
});

test('a drawn label escapes its texts, and its last bar ends at the quiet zone', () => {
  const svg = labelSvg(50, 25, { ...rice, header: 'A & <B>' });
  expect(svg).toMatch(/d="M4\.97 4\.45h0\.79v9\.2h-0\.79z.*M44\.24 4\.45h0\.79v9\.2h-0\.79z"/);
  expect(svg).toContain('y="3.76" text-anchor="middle" font-size="2.83" font-weight="700">A &amp; &lt;B&gt;</text>');
  expect(labelSvg(50, 25, { ...rice, code: '5"' })).toContain('aria-label="5&quot;"');
  expect(labelSvg(50, 25, { header: '', code: '', lines: [] })).not.toMatch(/<path|<text/);
});

test('the HTML begins with the paper size, and equal labels are laid out once', () => {
  const html = renderLabelsHtml(buildLabelSheet(roll, [copies(3), copies(2, { ...rice })]), { title: '<x>' });
  expect(html).toMatch(/<title>&lt;x&gt;<\/title><style>\s*@page \{ size: 102mm 25mm; margin: 0; \}/);
  expect([html.match(/class="page"/g)?.length, html.match(/left:52mm;top:0mm/g)?.length]).toEqual([3, 2]);
  expect(html).not.toContain('outline');

  let layouts = 0;
  const counted = () => ({ ...rice, header: Object.assign(Object('A'), { trim: () => `${++layouts}` }) });
  renderLabelsHtml(buildLabelSheet(roll, [copies(2500, counted()), copies(2500, counted())]));
  expect(layouts).toBe(1);
});

test('five labels for a label printer: two full rows at once, then one alone', () => {
  const column = (left: number) => [
    `TEXT ${left + 168},10,"3",0,1,1,"ABCD"`,
    `TEXT ${left + 144},111,"3",0,1,1,"ITM0001"`,
    `TEXT ${left + 168},139,"3",0,1,1,"Rice"`,
    `TEXT ${left + 72},166,"3",0,1,1,"Sale Price: 49.5"`,
    `BARCODE ${left + 48},36,"128",74,0,0,3,3,"ITM0001"`,
  ];
  const head = ['SIZE 102 mm,25 mm', 'GAP 2 mm,0 mm', 'DIRECTION 1', 'REFERENCE 0,0'];
  const rows = ['CLS', ...column(0), ...column(416), 'PRINT 2', 'CLS', ...column(0), 'PRINT 1', ''];
  const commands = renderTspl(buildLabelSheet(roll, [copies(3), copies(2, { ...rice })]));
  expect(commands.split('\r\n')).toEqual([...head, ...rows]);
  expect(new TextDecoder().decode(tsplBytes(commands))).toBe(commands);
  expect(renderTspl(buildLabelSheet(roll, []), { autoDetect: true }).split('\r\n')).toEqual([
    ...head,
    'AUTODETECT',
    '',
  ]);

  const soap = { header: '', code: '8901234567890', lines: [] };
  const mixed = renderTspl(buildLabelSheet(roll, [copies(2), copies(4, soap), copies(2)]), { dpi: 300 });
  expect(mixed.match(/PRINT \d/g)).toEqual(['PRINT 1', 'PRINT 2', 'PRINT 1']);
  expect(mixed).toContain('BARCODE 58,12,"EAN13",230,0,0,5,5,"8901234567890"');
  expect(() => renderTspl(buildLabelSheet(resolveLabelSize('regular', '', []), []))).toThrow(RangeError);
});

test('no text can break a command', () => {
  const texts = ['₹ 20 off', '₹20', 'é😀', '5" nail', 'a\r\nCLS'];
  expect(texts.map(tsplText)).toEqual(['Rs 20 off', 'Rs 20', '???', '5\\["] nail', 'a??CLS']);
  const inches = (before: number) => `${'A'.repeat(before)}"${'B'.repeat(20)}`;
  const cut = [41, 42, 43, 44, 45].map((before) => fitFont(tsplText(inches(before)), 384, 28, 1).text);
  expect(cut).toEqual([`${'A'.repeat(41)}\\["]...`, ...[42, 43, 44, 45].map((kept) => `${'A'.repeat(kept)}...`)]);
  const sheet = buildLabelSheet(roll, [copies(1, { ...rice, lines: ['Rice', inches(42)] })]);
  expect(renderTspl(sheet)).toContain(`"1",0,1,1,"${'A'.repeat(42)}..."\r\n`);
});
