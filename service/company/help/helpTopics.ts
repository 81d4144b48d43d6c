import { v5 } from 'uuid';
import { allCompanyIds, type CompanyRow, readRows, writeRows } from '../../store/companyRows';
import type { Store } from '../../store/store';
import { billHelp } from './billHelp';
import { companyHelp } from './companyHelp';
import type { HelpTexts } from './helpTexts';
import { itemHelp } from './itemHelp';
import { pageHelp } from './pageHelp';
import { receiptHelp } from './receiptHelp';

/** A topic keeps its id from start to start, so that a changed text replaces its row. */
const TOPIC_IDS = '6f1d0c52-8a47-4b0e-9c35-2d7be4a1f938';

const texts: HelpTexts = { ...companyHelp, ...itemHelp, ...billHelp, ...pageHelp, ...receiptHelp };

// A topic needs no title: it stands under the label of its setting.
const topicRow = (key: string, locale: string, body: string): CompanyRow => ({
  table: 'help_topics',
  id: v5(`${key} ${locale}`, TOPIC_IDS),
  data: { key, locale, title: '', body },
});

export const helpTopicRows: readonly CompanyRow[] = Object.entries(texts).flatMap(([setting, [english, hindi]]) => [
  topicRow(`help.${setting}`, 'en', english),
  topicRow(`help.${setting}`, 'hi', hindi),
]);

/** Brings the help of every company up to these texts. What is written is sent to all its devices, so only changes are. */
export function refreshHelpTopics(store: Store): void {
  for (const companyId of allCompanyIds(store)) {
    const stored = new Map(readRows(store, companyId, 'help_topics').map(({ id, data }) => [id, data.body]));
    const changed = helpTopicRows.filter(({ id, data }) => stored.get(id) !== data.body);
    writeRows(store, companyId, changed);
  }
}
