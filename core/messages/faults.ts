import { IntlMessageFormat } from 'intl-messageformat';
import { english } from './english';
import type { Catalogue } from './formatter';
import { hindi } from './hindi';

type Elements = ReturnType<IntlMessageFormat['getAst']>;

function valuesIn(elements: Elements): string[] {
  return elements.flatMap((element) => {
    if (!('value' in element) || element.type === 0) return [];
    const branches = 'options' in element ? Object.values(element.options) : [];
    return [element.value, ...branches.flatMap((branch) => valuesIn(branch.value))];
  });
}

function valueNames(text: string): string {
  if (!text.includes('{')) return '';
  const pattern = new IntlMessageFormat(text.replaceAll("'", "''"), 'en-IN', undefined, { ignoreTag: true });
  return [...new Set(valuesIn(pattern.getAst()))].sort().join(', ');
}

/** Finds faults in the app's texts, e.g. a text that is not written yet. Returns each fault by the id of its text. */
export function faults(): Map<string, string> {
  const found = new Map<string, string>();
  const hindiTexts: Catalogue = hindi;
  const englishTexts: Catalogue = english;
  for (const [id, text] of Object.entries({ ...englishTexts, ...hindiTexts })) {
    if (text === 'TODO' || englishTexts[id] === 'TODO') found.set(id, 'not written yet');
    else if (!englishTexts[id]) found.set(id, 'has no English text');
    else if (valueNames(text) !== valueNames(englishTexts[id]))
      found.set(id, 'asks for other values than its English text');
  }
  return found;
}
