import { english } from '@/core/messages/english';
import { hindi } from '@/core/messages/hindi';
import { destinations } from '@/core/navigation/destinations';
import { screenTargets } from '@/core/navigation/screenTargets';
import { reportCatalogue } from '@/domain/reports/reportCatalogue';
import { wordKey } from './lexicon';
import type { Intent } from './questionParts';
import { grammarWords, topicWords } from './wordTable';

const wordsIn = (text: string) =>
  text
    .toLowerCase()
    .replaceAll('&', ' and ')
    .split(/[^\p{L}\p{M}\p{N}]+/u)
    .filter(Boolean);

/**
 * Two keys for a name: its exact spelling, then a tolerant one. The exact one tells the report "Expense" from the
 * screen "Expenses".
 */
const spellings = (words: readonly string[]) => [`=${words.join(' ')}`, words.map(wordKey).join(' ')];

const catalogues: readonly Readonly<Record<string, string | undefined>>[] = [english, hindi];

/**
 * Maps the English and Hindi names of pages to the intents that open them. If two pages have the same name, the first
 * page counts.
 */
function byName(pages: readonly { readonly label: string; readonly intent: Intent }[]): ReadonlyMap<string, Intent> {
  const named = pages.flatMap(({ label, intent }) =>
    catalogues.flatMap((texts) => {
      const name = texts[label];
      return name ? spellings(wordsIn(name)).map((spelling) => [spelling, intent] as const) : [];
    }),
  );
  return new Map(named.reverse());
}

const screens = byName(
  screenTargets(destinations).map(({ id, label }) => ({
    label,
    intent: { capability: 'record.open', args: { kind: 'screen', screen: id } },
  })),
);
const reports = byName(
  reportCatalogue.reports.map(({ id, title }) => ({
    label: title,
    intent: { capability: 'report.run', args: { report: id, period: 'month' } },
  })),
);

const wordsOf = (phrases: string): ReadonlySet<string> =>
  new Set(
    phrases
      .split(/[,|\s]+/)
      .filter(Boolean)
      .map(wordKey),
  );

const asksToOpen = wordsOf(`${topicWords.open}, ${topicWords.screen}`);
const asksForReport = wordsOf(topicWords.report);
const around = new Set([...asksToOpen, ...asksForReport, ...wordsOf(grammarWords.filler)]);

const pageOf = (words: readonly string[], tables: readonly ReadonlyMap<string, Intent>[]): Intent | undefined =>
  spellings(words)
    .flatMap((spelling) => tables.map((table) => table.get(spelling)))
    .find(Boolean);

/**
 * Reads requests to open a screen or report by its name, e.g. "open item list". The longest name counts, since words
 * like "list" may belong to it.
 */
export function openedByName(question: string): Intent | null {
  const words = wordsIn(question);
  const keys = words.map(wordKey);
  for (let length = keys.length; length > 0; length -= 1) {
    for (let start = 0; start + length <= keys.length; start += 1) {
      const rest = [...keys.slice(0, start), ...keys.slice(start + length)];
      if (!rest.some((key) => asksToOpen.has(key)) || !rest.every((key) => around.has(key))) continue;
      const tables = rest.some((key) => asksForReport.has(key)) ? [reports, screens] : [screens, reports];
      const found = pageOf(words.slice(start, start + length), tables);
      if (found) return found;
    }
  }
  return null;
}

/** The page whose name is the whole question. Use it only if the question means nothing else. */
export const pageNamed = (question: string): Intent | undefined => pageOf(wordsIn(question), [screens, reports]);
