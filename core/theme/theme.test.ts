/*
 * Checks themes, generated CSS, contrast and layout classes against literal values. Some of these
 * repeat colours from the palette tables, so a change there must be made here too.
 */
import { expect, test } from 'vitest';
import { contrast } from './contrast';
import { cssVariables } from './cssVariables';
import { layoutClassFor } from './layoutClass';
import { nativeTheme } from './nativeTheme';
import { accents } from './tokens';

test('a theme combines the colours of its mode and its accent', () => {
  expect(nativeTheme('dark', 'kungumam')).toMatchObject({
    borderWidth: 1,
    colors: { primary: '#F59E5B', onPrimary: '#0A0D12', surface: '#12161D', payable: '#FF8A80' },
  });
  expect(nativeTheme('sunlight', 'manjal')).toMatchObject({
    borderWidth: 2,
    colors: { primary: '#6A4E07', onPrimary: '#FFFFFF', ring: '#6A4E07', seed: '#7A5A08' },
  });
});

test('the CSS has one line for each theme, and the first also applies without one', () => {
  const lines = cssVariables().split('\n');
  // Three resolved modes times five accents make 15 lines.
  expect(lines).toHaveLength(3 * accents.length);
  expect(lines[0]).toMatch(/^:root, \[data-theme="light"\]\[data-accent="vaanam"\]\{--c-bg:#F5F6F8;/);
  expect(lines[0]).toMatch(/--c-on-primary-soft:#14498F;.*--border-width:1px;color-scheme:light\}$/);
  expect(lines.at(-1)).toMatch(/^\[data-theme="sunlight"\]\[data-accent="kari"\]\{.*2px;color-scheme:light\}$/);
  // Lines are grouped by mode, with the accents inside each group, so index 5 is the first dark
  // theme.
  expect(lines[accents.length]).toMatch(/color-scheme:dark\}$/);
});

test('contrast follows WCAG', () => {
  expect(contrast('#FFFFFF', '#000000')).toBeCloseTo(21);
  expect(contrast('#C62828', '#C62828')).toBe(1);
  expect(contrast('#1E63C6', '#FFFFFF')).toBeCloseTo(5.745, 2);
  // The order of the two colours must not matter.
  expect(contrast('#FFFFFF', '#1E63C6')).toBe(contrast('#1E63C6', '#FFFFFF'));
});

test('the width of a window decides between three layout classes', () => {
  // Both limits are inclusive: 600 is already medium, and 1024 is already expanded.
  expect([599, 600, 1023, 1024].map(layoutClassFor)).toEqual(['compact', 'medium', 'medium', 'expanded']);
});
