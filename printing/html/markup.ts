import { present } from '../model/printPair';
import { esc } from './esc';

/** Makes elements of one kind. What is handed in is markup: a text goes through `esc` first. */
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
  /** Pictures are synced as text, which another device may have filled with anything. */
  img: (source: string, className: string) => `<img class="${className}" src="${esc(source)}" alt="">`,
};

/** A page that stands alone: it loads nothing from outside. */
export const htmlDocument = ({ title, css, body }: { title: string; css: string; body: string }): string =>
  `<!doctype html>\n<html><head><meta charset="utf-8"><title>${esc(title)}</title><style>\n${css}\n</style></head><body>\n${body}\n</body></html>`;

/** Joins the markup that is there of a list that was written with conditions. */
export const joined = (...pieces: readonly (string | false | null | undefined)[]): string => present(pieces).join('');

/** Each text that is there, escaped, on a line of its own. */
export const textLines = (texts: readonly (string | false | null | undefined)[], className = ''): string =>
  present(texts)
    .map((text) => markup.div(esc(text), className))
    .join('');
