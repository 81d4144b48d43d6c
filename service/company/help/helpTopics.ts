import { v5 } from 'uuid';
import { allCompanyIds, type CompanyRow, readRows, writeRows } from '../../store/companyRows';
import type { Store } from '../../store/store';
import { billHelp } from './billHelp';
import { companyHelp } from './companyHelp';
import type { HelpTexts } from './helpTexts';
import { itemHelp } from './itemHelp';
import { pageHelp } from './pageHelp';
import { receiptHelp } from './receiptHelp';

/**
 * The namespace for the ids of help topics. A topic always gets the same id, so that a changed text replaces its row.
 */
const TOPIC_IDS = '6f1d0c52-8a47-4b0e-9c35-2d7be4a1f938';

const texts: HelpTexts = { ...companyHelp, ...itemHelp, ...billHelp, ...pageHelp, ...receiptHelp };

// A topic has no title, since the app shows it below the label of its setting.
const topicRow = (key: string, locale: string, body: string): CompanyRow => ({
  table: 'help_topics',
  id: v5(`${key} ${locale}`, TOPIC_IDS),
  data: { key, locale, title: '', body },
});

export const helpTopicRows: readonly CompanyRow[] = Object.entries(texts).flatMap(([setting, [english, hindi]]) => [
  topicRow(`help.${setting}`, 'en', english),
  topicRow(`help.${setting}`, 'hi', hindi),
]);

/**
 * Updates the help texts of all companies. Only changed rows are written, since each of them is sent to all devices.
 */
export function refreshHelpTopics(store: Store): void {
  for (const companyId of allCompanyIds(store)) {
    const stored = new Map(readRows(store, companyId, 'help_topics').map(({ id, data }) => [id, data.body]));
    const changed = helpTopicRows.filter(({ id, data }) => stored.get(id) !== data.body);
    writeRows(store, companyId, changed);
  }
}
