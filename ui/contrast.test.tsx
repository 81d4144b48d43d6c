/*
 * Renders the gallery page and measures the contrast of its texts in each combination of mode and
 * accent. For each look, the style sheets are read into a map, the colours of a text and of what
 * lies behind it are worked out from that map, and the ratio of the two is compared with 4.5. The
 * test gathers the failures of all looks before it asserts, so one run lists them all.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { expect, test } from 'vitest';
import { contrast } from '@/core/theme/contrast';
import { accents } from '@/core/theme/tokens';
import { GalleryPage } from './gallery/GalleryPage';

/**
 * The channels run from 0 to 255, alpha from 0 to 1.
 */
type Color = readonly [red: number, green: number, blue: number, alpha: number];

/** What each of the page's class names sets; far faster than asking the test document for computed styles. */
function declarations(): Map<string, string> {
  const found = new Map<string, string>();
  for (const { cssRules } of document.styleSheets) {
    for (const { cssText } of cssRules) {
      // A rule such as `.r-color-abc { color: rgba(0, 0, 0, 1); }` yields the name `r-color-abc`
      // and the value `rgba(0, 0, 0, 1)`. Rules of another form give no match and are skipped.
      const [, name, value] = /^\.(r-(?:color|backgroundColor|opacity)-\w+) \{ [\w-]+: ([^;]+);/.exec(cssText) ?? [];
      if (name && value) found.set(name, value);
    }
  }
  return found;
}

function reader() {
  // Read once per reader, as a snapshot. `faint` makes a new reader on each call, so classes added
  // by a change of look are found.
  const byClass = declarations();
  return (element: Element, property: 'color' | 'backgroundColor' | 'opacity') => {
    const inline = (element as HTMLElement).style[property];
    const name = [...element.classList].find((each) => each.startsWith(`r-${property}-`));
    // An inline style wins over a class, as in CSS. The result is empty or undefined if neither
    // sets the property.
    return inline || (name && byClass.get(name));
  };
}

/**
 * Picks the numbers out in order: `rgba(10, 20, 30, 0.5)` becomes [10, 20, 30, 0.5].
 */
const parse = (text: string) => text.match(/[\d.]+/g)?.map(Number) as unknown as Color;
/**
 * Blends a colour onto an opaque one: white with alpha 0.5 over black gives 127.5 in each channel.
 * The result is opaque.
 */
const over = ([r, g, b, alpha]: Color, under: Color): Color => {
  const mix = (top: number, bottom: number) => top * alpha + bottom * (1 - alpha);
  return [mix(r, under[0]), mix(g, under[1]), mix(b, under[2]), 1];
};
/**
 * Rounds each channel and pads it to two digits: [127.5, 0, 255] becomes `#8000ff`.
 */
const hex = (color: Color) =>
  color.slice(0, 3).reduce((text, channel) => text + Math.round(channel).toString(16).padStart(2, '0'), '#');

/** Every text on the page that reads worse than WCAG AA asks, with its contrast. */
function faint(): string[] {
  const read = reader();
  // Climbs from the element until it meets an opaque fill, and blends translucent fills over what
  // lies behind them. Past the root the page counts as white.
  function ground(element: Element | null): Color {
    if (!element) return [255, 255, 255, 1];
    const fill = read(element, 'backgroundColor');
    const color = fill ? parse(fill) : undefined;
    if (!color || color[3] === 0) return ground(element.parentElement);
    return color[3] === 1 ? color : over(color, ground(element.parentElement));
  }
  return [...document.querySelectorAll('[dir="auto"]')]
    .filter((text) => text.textContent && !text.closest('[aria-disabled="true"], [aria-hidden="true"]'))
    .map((text) => {
      const color = parse(read(text, 'color') ?? '');
      const under = ground(text);
      // The text's opacity serves as its alpha: black at 0.85 on white is seen as 38.25 in each
      // channel.
      const seen = over([color[0], color[1], color[2], Number(read(text, 'opacity') ?? 1)], under);
      return { text: text.textContent, ratio: contrast(hex(seen), hex(under)) };
    })
    .filter(({ ratio }) => !(ratio >= 4.5))
    .map(({ text, ratio }) => `${text}: ${ratio.toFixed(2)}`);
}

test('every text of every control can be read in each look, also in the sun', async () => {
  render(<GalleryPage />);
  fireEvent.click(await screen.findByText('Bill deleted'));
  fireEvent.click(screen.getAllByText('Cash').at(-1) as HTMLElement);
  // These two checks make sure that the clicks above really put the extra texts on the page.
  // Without them, the loop could pass without having measured those texts.
  expect(screen.getAllByText('Bill deleted')).toHaveLength(2);
  expect(screen.getAllByText('Cheque').length).toBeGreaterThan(2);
  const found: Record<string, string[]> = {};
  for (const mode of ['light', 'dark', 'sunlight']) {
    fireEvent.click(screen.getByText(mode));
    for (const accent of accents) {
      fireEvent.click(screen.getByText(accent));
      const texts = faint();
      if (texts.length > 0) found[`${mode}, ${accent}`] = texts;
    }
  }
  expect(found).toEqual({});
});
