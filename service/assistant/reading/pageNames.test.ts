import { expect, test } from 'vitest';
import { english } from '@/core/messages/english';
import { hindi } from '@/core/messages/hindi';
import { destinations } from '@/core/navigation/destinations';
import { screenTargets } from '@/core/navigation/screenTargets';
import { reportCatalogue } from '@/domain/reports/reportCatalogue';
import { readQuestion } from './readQuestion';

/** The page that a question opens: the path of a screen, or the id of a report. */
function opened(question: string): string {
  const reading = readQuestion(question);
  if (!('intents' in reading)) return `asks back: ${reading.doubt}`;
  const args = reading.intents[0]?.args ?? {};
  return `${args.report ?? screenTargets(destinations).find(({ id }) => id === args.screen)?.path}`;
}

const pages = [
  ...screenTargets(destinations).map(({ label, path }) => ({ label, leads: path, kind: 'screen' as const })),
  ...reportCatalogue.reports.map(({ title, id }) => ({ label: title, leads: id, kind: 'report' as const })),
];

test.each([
  [
    'English',
    english,
    { screen: 'page', report: 'report' },
    (name: string, kind: string) => [`Open ${name}`, `open the ${name} ${kind} please`],
  ],
  // Hindi has the same word for "expense", a report, and "expenses", a screen. Without the word for "report", the
  // screen is opened.
  ['Hindi', hindi, { screen: 'स्क्रीन', report: 'रिपोर्ट' }, (name: string, kind: string) => [`${name} ${kind} खोलो`]],
] as const)('every screen and report is opened by its name in %s', (_, texts, kinds, questions) => {
  const named: Readonly<Record<string, string | undefined>> = texts;
  const wrong = pages.flatMap(({ label, leads, kind }) =>
    questions(named[label] ?? label, kinds[kind]).flatMap((question) => {
      const found = opened(question);
      return found === leads ? [] : [`${question}: ${found}, not ${leads}`];
    }),
  );
  expect(wrong).toEqual([]);
});
