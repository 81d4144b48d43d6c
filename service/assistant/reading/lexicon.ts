import { rankColumns } from '@/domain/reports/rankColumns';
import { reportCatalogue } from '@/domain/reports/reportCatalogue';
import type { ReportDef } from '@/domain/reports/reportDef';
import { grammarWords, idioms, monthWords, periodWords, topicWords } from './wordTable';

export type Period = keyof typeof periodWords | { readonly from: string; readonly to: string };

export type Meaning =
  | { readonly kind: keyof typeof grammarWords | 'unknown' | 'impossibleDate' }
  /** A topic of the word table, or an id of the catalogue. */
  | { readonly kind: 'topic'; readonly topics: readonly string[] }
  | { readonly kind: 'period'; readonly period: Period }
  | { readonly kind: 'month'; readonly month: number };

/** By the keys of a phrase's words, written together. */
export type Lexicon = ReadonlyMap<string, Meaning>;

const DEVANAGARI_ZERO = 0x966;

export const westernDigits = (text: string) =>
  text.replace(/[०-९]/g, (digit) => String(digit.charCodeAt(0) - DEVANAGARI_ZERO));

/** A letter with a dot under it comes as one sign or as two, and most people leave the dot out. */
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

/** Of two meanings of one phrase, the later holds. */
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

/** Also knows every figure and option of the catalogue. Many of those, like "net" and "current", are met in names too. */
export const fullLexicon: Lexicon = new Map([
  ...readAsWords(reportCatalogue.reports.flatMap(partsOf)),
  ...everydayLexicon,
]);
