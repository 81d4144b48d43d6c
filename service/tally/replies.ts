import { attributeOf, readXml, type XmlElement } from './readXml';
import { plainText } from './xml';

/**
 * Limits for the texts of a reply that are passed on to the app. Users set Tally's address themselves, so anything may
 * answer there.
 */
const TEXT_MAX = 300;
const TEXTS_MAX = 100;

export const passedOn = (texts: readonly string[]): string[] =>
  texts.slice(0, TEXTS_MAX).map((text) => plainText(text.slice(0, TEXT_MAX)));

const counters = ['created', 'altered', 'ignored', 'errors', 'exceptions'] as const;
type Counters = Record<(typeof counters)[number], number>;

/** The result of one import, with the field names that the app expects. */
export type ImportOutcome = Counters & { readonly line_errors: readonly string[]; readonly text: string };

export function importOutcome(counted: Partial<Counters> = {}, lineErrors: readonly string[] = []): ImportOutcome {
  const counts = { created: 0, altered: 0, ignored: 0, errors: 0, exceptions: 0, ...counted };
  const text = counters.map((counter) => `${counter} ${counts[counter]}`).join(', ');
  return { ...counts, line_errors: passedOn(lineErrors), text };
}

export interface TallyReply {
  readonly lineErrors: readonly string[];
  /** Null if the reply contains neither counters nor errors. */
  readonly outcome: ImportOutcome | null;
  /** The names of a list, e.g. of all ledgers. Null if the reply has no list. */
  readonly names: readonly string[] | null;
}

// Only lists below DATA count: CMPINFO has elements with the same names, which hold numbers.
const isList = (element: XmlElement | null) => element?.name === 'COLLECTION' && element.parent?.name === 'DATA';

/** Reads a reply. Gives null if it is not Tally's XML. */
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
