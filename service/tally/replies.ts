import { attributeOf, readXml, type XmlElement } from './readXml';
import { plainText } from './xml';

/** The address is a user's text, so what answers there may be anything. Little of it goes on, and only as plain text. */
const TEXT_MAX = 300;
const TEXTS_MAX = 100;

export const passedOn = (texts: readonly string[]): string[] =>
  texts.slice(0, TEXTS_MAX).map((text) => plainText(text.slice(0, TEXT_MAX)));

const counters = ['created', 'altered', 'ignored', 'errors', 'exceptions'] as const;
type Counters = Record<(typeof counters)[number], number>;

/** What Tally made of one import, as the app reads it. */
export type ImportOutcome = Counters & { readonly line_errors: readonly string[]; readonly text: string };

export function importOutcome(counted: Partial<Counters> = {}, lineErrors: readonly string[] = []): ImportOutcome {
  const counts = { created: 0, altered: 0, ignored: 0, errors: 0, exceptions: 0, ...counted };
  const text = counters.map((counter) => `${counter} ${counts[counter]}`).join(', ');
  return { ...counts, line_errors: passedOn(lineErrors), text };
}

/** An answer of Tally's own. */
export interface TallyReply {
  readonly lineErrors: readonly string[];
  /** Null unless it answers an import. */
  readonly outcome: ImportOutcome | null;
  /** Null unless it holds a list. */
  readonly names: readonly string[] | null;
}

// CMPINFO holds counts under the names of the same elements.
const isList = (element: XmlElement | null) => element?.name === 'COLLECTION' && element.parent?.name === 'DATA';

/** Null for what is not Tally's XML. */
export function readReply(body: string): TallyReply | null {
  const elements = readXml(body);
  if (!elements || !['ENVELOPE', 'RESPONSE'].includes(elements[0]?.name ?? '')) return null;
  const textsOf = (name: string) =>
    elements.filter((element) => element.name === name).map(({ text }) => plainText(text.replace(/\s+/g, ' ')));

  const lineErrors = textsOf('LINEERROR').filter(Boolean);
  const counted = counters.flatMap((counter) => {
    const count = textsOf(counter.toUpperCase()).find((text) => /^\d{1,9}$/.test(text));
    return count === undefined ? [] : [[counter, Number(count)] as const];
  });
  const imported = counted.length > 0 || lineErrors.length > 0;
  const listed = elements.filter(({ parent }) => isList(parent)).map((element) => attributeOf(element, 'NAME'));
  return {
    lineErrors,
    outcome: imported ? importOutcome(Object.fromEntries(counted), lineErrors) : null,
    names: elements.some(isList) ? listed.filter(Boolean) : null,
  };
}
