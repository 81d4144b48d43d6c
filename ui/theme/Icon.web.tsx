/*
 * Builds an icon as an SVG element from the shape list of its glyph module, in the theme's muted
 * text colour unless another is given.
 */
import { createElement, type SVGAttributes } from 'react';
import { glyphs } from './glyphs';
import type { IconProps } from './Icon';
import { useTheme } from './ThemeProvider';
import { useIconScale } from './useTextScale';

type Shape = readonly [tag: string, attributes: SVGAttributes<SVGElement>];

/** Draws the SVG directly. Through react-native-svg, icons took most of the time needed to draw a row. */
export function Icon({ name, size = 22, color, strokeWidth = 2 }: IconProps) {
  const { colors } = useTheme();
  // The stroke is measured in units of the 24-unit view box, so it grows with the icon: at a side
  // of 48, a width of 2 is drawn 4 pixels wide.
  const side = size * useIconScale();
  const look = {
    width: side,
    height: side,
    viewBox: '0 0 24 24',
    fill: 'none',
    stroke: color ?? colors.textMuted,
    strokeWidth,
    strokeLinecap: 'round',
    strokeLinejoin: 'round',
    style: { flexShrink: 0 },
    'aria-hidden': true,
  } as const;
  // The shapes are passed as separate arguments, not as an array, so React asks for no keys.
  const { node } = glyphs[name].__iconData as { readonly node: readonly Shape[] };
  return createElement('svg', look, ...node.map(([tag, attributes]) => createElement(tag, attributes)));
}
