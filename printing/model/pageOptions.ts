import type { Orientation, Paper } from '../html/paper';

export const accentHex = {
  ink: '#111111',
  blue: '#1f5fbf',
  teal: '#127a7a',
  green: '#1f7a34',
  olive: '#6b7a2a',
  purple: '#6a3fb5',
  magenta: '#b52a7a',
  red: '#b52a2a',
  orange: '#c2620d',
  brown: '#6b3f2a',
  grey: '#555555',
  navy: '#1c2f5a',
} as const;

export const textPx = { small: 10, medium: 11.5, large: 13 } as const;
export const namePx = { small: 16, medium: 20, large: 26 } as const;

export const htmlThemes = ['modern', 'gst'] as const;

export type PageAccent = keyof typeof accentHex;
export type PrintSize = keyof typeof textPx;
export type HtmlTheme = (typeof htmlThemes)[number];

/** The look of the page of a bill or payment. */
export interface PageOptions {
  readonly accent: PageAccent;
  readonly paper: Paper;
  readonly orientation: Orientation;
  readonly companyNameSize: PrintSize;
  readonly textSize: PrintSize;
  /** Repeats the head of the item table on every page. */
  readonly repeatHeader: boolean;
  readonly minRows: number;
  readonly expandTable: boolean;
  /** The blank space at the top, for a pre-printed letterhead. */
  readonly topSpaceMm: number;
}

export const defaultPage: PageOptions = {
  accent: 'ink',
  paper: 'A4',
  orientation: 'portrait',
  companyNameSize: 'large',
  textSize: 'medium',
  repeatHeader: true,
  minRows: 0,
  expandTable: true,
  topSpaceMm: 0,
};
