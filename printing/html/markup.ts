import { present } from '../model/printPair';
import { esc } from './esc';

/** Makes the function that writes elements of one tag. `content` is HTML: pass texts through `esc` first. */
const element =
  (tag: string) =>
  (content: string, className = '', style = '') =>
    `<${tag}${className && ` class="${className}"`}${style && ` style="${style}"`}>${content}</${tag}>`;

export const markup = {
  div: element('div'),
  span: element('span'),
  b: element('b'),
  table: element('table'),
  tr: element('tr'),
  th: element('th'),
  td: element('td'),
  /**
   * The source is escaped, because logos and signatures are synced as text: another device may have stored anything
   * there.
   */
  img: (source: string, className: string) => `<img class="${className}" src="${esc(source)}" alt="">`,
};

/** A complete HTML page that contains its own CSS. */
export const htmlDocument = ({ title, css, body }: { title: string; css: string; body: string }): string =>
  `<!doctype html>\n<html><head><meta charset="utf-8"><title>${esc(title)}</title><style>\n${css}\n</style></head><body>\n${body}\n</body></html>`;

/** Joins pieces of HTML, without the absent ones. A piece can be written as `condition && html`. */
export const joined = (...pieces: readonly (string | false | null | undefined)[]): string => present(pieces).join('');

/** Puts each text on a line of its own, escaped. Absent texts get no line. */
export const textLines = (texts: readonly (string | false | null | undefined)[], className = ''): string =>
  present(texts)
    .map((text) => markup.div(esc(text), className))
    .join('');
