import { type Paper, paperSize } from '@/printing/html/paper';
import { accentHex, type HtmlTheme, htmlThemes, type PageAccent } from '@/printing/model/pageOptions';

// The choices that a screen offers for the look of a page.
export { accentHex, type HtmlTheme, htmlThemes, type PageAccent };

export const pageAccents = Object.keys(accentHex) as PageAccent[];
export const pagePapers = Object.keys(paperSize) as Paper[];
