import type { T } from '@/core/messages/useT';
import { DefaultDocTitles } from '@/domain/documents/documentTitle';
import { titleOrOwnWord } from '../../printing/model/printedTitle';
import { filledTitles } from './printChoices';

type Titles = Readonly<Record<string, string>>;

const mapped = (titles: Titles, change: (type: string, title: string) => string): Titles =>
  Object.fromEntries(Object.entries(titles).map(([type, title]) => [type, change(type, title)]));

export const shownTitles = (titles: Titles, t: T): Titles =>
  mapped(titles, (type, title) => titleOrOwnWord(type, title, t));

/**
 * Default titles are stored in English. Otherwise a title saved while the app is in Hindi would also appear on bills
 * that are printed in English.
 */
export function storedTitles(titles: Titles, t: T): Titles {
  const usual: Titles = DefaultDocTitles;
  const shown = shownTitles(usual, t);
  return filledTitles(mapped(titles, (type, title) => (title === shown[type] ? (usual[type] ?? title) : title)));
}
