import { rankColumns } from '@/domain/reports/rankColumns';
import { reportCatalogue } from '@/domain/reports/reportCatalogue';
import type { ReportDef } from '@/domain/reports/reportDef';
import { grammarWords, idioms, monthWords, periodWords, topicWords } from './wordTable';

export type Period = keyof typeof periodWords | { readonly from: string; readonly to: string };

export type Meaning =
  | { readonly kind: keyof typeof grammarWords | 'unknown' | 'impossibleDate' }
  /** Topics of the word table, or ids of the report catalogue. */
  | { readonly kind: 'topic'; readonly topics: readonly string[] }
  | { readonly kind: 'period'; readonly period: Period }
  | { readonly kind: 'month'; readonly month: number };

/** The meanings of words and phrases. A key is the `wordKey` of each word in the phrase, joined without spaces. */
export type Lexicon = ReadonlyMap<string, Meaning>;

const DEVANAGARI_ZERO = 0x966;

export const westernDigits = (text: string) =>
  text.replace(/[०-९]/g, (digit) => String(digit.charCodeAt(0) - DEVANAGARI_ZERO));

/** Normalises a word: case, hyphens, a plural's "s" and the dot under a Devanagari letter make no difference. */
export function wordKey(word: string): string {
  const plain = westernDigits(word.normalize('NFKD').toLowerCase())
    .replace(/\u093c|\u200c|\u200d|-/g, '')
    .replaceAll('\u0901', '\u0902')
    .replaceAll('’', "'");
  if (plain === '&') return 'and';
  return plain.replace(/(?<=[a-z]{3})ies$/, 'y').replace(/(?<=[a-z]{2}[a-rt-z])s$/, '');
}

function keysOf(phrases: string): string[] {
  return phrases.split(',').flatMap((phrase) =>
    phrase
      .trim()
      .split(/\s+/)
      .reduce((starts, word) => starts.flatMap((start) => word.split('|').map((one) => start + wordKey(one))), ['']),
  );
}

const entries = (phrases: string, meaning: Meaning) => keysOf(phrases).map((key) => [key, meaning] as const);

const readAsWords = (ids: readonly string[]) =>
  ids.flatMap((id) => entries(id.replaceAll('_', ' '), { kind: 'topic', topics: [id] }));

export const optionsOf = ({ params }: ReportDef) => params.flatMap(({ options = [] }) => options);

export const togglesOf = ({ params }: ReportDef) => params.filter(({ type }) => type === 'toggle').map(({ id }) => id);

const partsOf = (def: ReportDef) => [
  ...def.summary.map(({ id }) => id),
  ...rankColumns(def),
  ...optionsOf(def),
  ...togglesOf(def),
];

/**
 * The words of the word table, and the ids of all reports. If a phrase occurs more than once, its last meaning counts.
 */
export const everydayLexicon: Lexicon = new Map([
  ...readAsWords(reportCatalogue.reports.map(({ id }) => id)),
  ...Object.entries(grammarWords).flatMap(([kind, phrases]) => entries(phrases, { kind } as Meaning)),
  ...Object.entries(topicWords).flatMap(([topic, phrases]) => entries(phrases, { kind: 'topic', topics: [topic] })),
  ...idioms.flatMap(([phrases, ...topics]) => entries(phrases, { kind: 'topic', topics })),
  ...Object.entries(periodWords).flatMap(([period, phrases]) =>
    entries(phrases, { kind: 'period', period } as Meaning),
  ),
  ...monthWords.flatMap((phrases, index) => entries(phrases, { kind: 'month', month: index + 1 })),
]);

/**
 * The words of `everydayLexicon`, and the figures, options, switches and rankable columns of all reports. Many of
 * these, like "net" and "current", also occur in names, so they are not in `everydayLexicon`.
 */
export const fullLexicon: Lexicon = new Map([
  ...readAsWords(reportCatalogue.reports.flatMap(partsOf)),
  ...everydayLexicon,
]);
