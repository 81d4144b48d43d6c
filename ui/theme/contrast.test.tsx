/*
 * Draws the gallery once with a marker colour for each role, and reads from the page which text
 * role stands on which background role. These pairs are then looked up in the real palette of each
 * mode and accent, and their contrast is calculated. One drawing is therefore enough for all
 * themes, but a text whose colour comes from no role cannot be checked and stops the test.
 */
import { fireEvent, render, screen } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { english } from '@/core/messages/english';
import { createFormatter } from '@/core/messages/formatter';
import { FormatterContext } from '@/core/messages/useT';
import { InCore } from '@/core/testing';
import { contrast } from '@/core/theme/contrast';
import { nativeTheme } from '@/core/theme/nativeTheme';
import { type ColorRole, colorRoles, type Palette, palette } from '@/core/theme/palette';
import { accents } from '@/core/theme/tokens';
import { Choices } from '../gallery/Choices';
import { Figures } from '../gallery/Figures';
import { Overlays } from '../gallery/Overlays';
import { Statuses } from '../gallery/Statuses';
import { samples } from '../gallery/samples';
import { Words } from '../gallery/Words';
import { SnackbarHost } from '../sheets/SnackbarHost';
import { ThemeContext } from './ThemeProvider';

// Icons contain no text, and drawing them would take a good part of the test's time.
vi.mock('./Icon', () => ({ Icon: () => null }));

/** A theme in which every colour role has a unique colour. The drawn colours then show which role is drawn on which. */
const marked = Object.fromEntries(colorRoles.map((role, index) => [role, `rgb(1, 2, ${index})`])) as unknown as Palette;
/**
 * Reads the role's index from the third channel: `rgb(1, 2, 7)` gives `colorRoles[7]`. Any other
 * colour gives the index `NaN`, and so `undefined`.
 */
const roleOf = (color: string | undefined): ColorRole | undefined =>
  colorRoles[Number(color?.match(/^rgba?\(1, 2, (\d+)/)?.[1] ?? Number.NaN)];

/** Maps each class name to the value that it sets. Much faster than `getComputedStyle` in the test document. */
function declarations(): Map<string, string> {
  const found = new Map<string, string>();
  for (const { cssRules } of document.styleSheets) {
    for (const { cssText } of cssRules) {
      // Matches only class rules for the three properties that `read` asks for. Other rules give
      // an empty array, so `name` and `value` stay undefined.
      const [, name, value] = /^\.(r-(?:color|backgroundColor|opacity)-\w+) \{ [\w-]+: ([^;]+);/.exec(cssText) ?? [];
      if (name && value) found.set(name, value);
    }
  }
  return found;
}

/**
 * A text role on the background role behind it. `opacity` is that of the text element itself, not
 * of its ancestors.
 */
interface Meeting {
  readonly ink: ColorRole;
  readonly ground: ColorRole;
  readonly opacity: number;
  readonly text: string;
}

/** Every combination of text colour and background colour on the page, with a sample text for each. */
function meetings(): Meeting[] {
  const byClass = declarations();
  function read(element: Element, property: 'color' | 'backgroundColor' | 'opacity') {
    // An inline style wins over a class, as in CSS. An unset property is an empty string here,
    // which is why `||` and not `??` leads on to the class.
    const inline = (element as HTMLElement).style[property];
    const name = [...element.classList].find((each) => each.startsWith(`r-${property}-`));
    return inline || (name && byClass.get(name)) || undefined;
  }
  // Climbs until an ancestor has a marked background. A transparent one has no role and is passed
  // over, and above the root the page's own `bg` counts.
  const groundOf = (element: Element | null): ColorRole =>
    element ? (roleOf(read(element, 'backgroundColor')) ?? groundOf(element.parentElement)) : 'bg';

  // The key leaves out the text, so equal combinations are kept once, with the last text found as
  // the sample.
  const found = new Map<string, Meeting>();
  // react-native-web sets `dir="auto"` on the texts it draws. Disabled and hidden ones are skipped
  // below.
  for (const element of document.querySelectorAll('[dir="auto"]')) {
    if (!element.textContent || element.closest('[aria-disabled="true"], [aria-hidden="true"]')) continue;
    const ink = roleOf(read(element, 'color'));
    if (!ink) throw new Error(`"${element.textContent}" has a colour of its own`);
    const meeting = { ink, ground: groundOf(element), opacity: Number(read(element, 'opacity') ?? 1) };
    found.set(JSON.stringify(meeting), { ...meeting, text: element.textContent });
  }
  return [...found.values()];
}

/** The colour that results when a translucent colour is drawn over another. */
function blend(top: string, under: string, opacity: number): string {
  // Expects colours as `#rrggbb`, whose channels start at 1, 3 and 5. Black over white at opacity
  // 0.5 gives 127.5 per channel, rounded to 128, so `#808080`.
  const channel = (color: string, at: number) => Number.parseInt(color.slice(at, at + 2), 16);
  const mixed = [1, 3, 5].map((at) => Math.round(channel(top, at) * opacity + channel(under, at) * (1 - opacity)));
  return `#${mixed.map((value) => value.toString(16).padStart(2, '0')).join('')}`;
}

test('every text of every control has enough contrast in each theme', () => {
  const texts = samples.en;
  render(
    <FormatterContext value={createFormatter('en', english)}>
      <ThemeContext value={{ ...nativeTheme('light', 'vaanam'), colors: marked }}>
        <Words texts={texts} />
        <Choices texts={texts} />
        <Statuses texts={texts} />
        <Figures texts={texts} />
        <Overlays texts={texts} />
        <SnackbarHost />
      </ThemeContext>
    </FormatterContext>,
    { wrapper: InCore },
  );
  fireEvent.click(screen.getByText('Bill deleted'));
  fireEvent.click(screen.getAllByText('Cash').at(-1) as HTMLElement);
  const drawn = meetings();
  // Proves that the message was on the page and that its colours could be read. With an empty
  // `drawn`, the last expectation would pass without checking anything.
  expect(drawn).toContainEqual(expect.objectContaining({ ink: 'text', ground: 'surfaceRaised', text: 'Bill deleted' }));

  const faint = (['light', 'dark', 'sunlight'] as const).flatMap((mode) =>
    accents.flatMap((accent) => {
      const colors = palette(mode, accent);
      return drawn
        .map(({ ink, ground, opacity, text }) => {
          // A translucent text is first mixed with its background, since the mixed colour is what
          // the eye compares with that background.
          const ratio = contrast(blend(colors[ink], colors[ground], opacity), colors[ground]);
          return { ratio, text: `${mode}, ${accent}: ${ink} on ${ground} ("${text}") has ${ratio.toFixed(2)}` };
        })
        .filter(({ ratio }) => !(ratio >= 4.5))
        .map(({ text }) => text);
    }),
  );
  // Comparing with an empty list makes a failure print every pair that is too faint, with its
  // theme and ratio. The negated filter also reports a ratio of `NaN`.
  expect(faint).toEqual([]);
});
