import { SettingsRegistry } from '@/domain/settings/settingsRegistry';
import type { ActivityEntry } from '../api/activity';
import { codeId } from '../messages/codeId';
import type { PlainMessageId, T } from '../messages/useT';
import { groupLabelId } from '../settings/settingLabels';
import { type ActivityChange, type ChangeOptions, describeChanges, loggedAmount } from './activityChanges';
import { type ActivitySentence, activitySentence, type SentenceParts } from './activitySentence';
import { payloadOf, payloadText } from './payload';

/** A log entry as the screen shows it. */
export interface ActivityView extends ActivitySentence {
  readonly id: string;
  /** When the change was made. An invalid date if neither the device's time nor the service's can be read. */
  readonly at: Date;
  readonly userName: string;
  /**
   * The document, transfer or settings page that the entry is about, shown on a line of its own. Null if there is none.
   */
  readonly about: string | null;
  readonly changes: readonly ActivityChange[];
  readonly device: string | null;
}

export type DescribeOptions = ChangeOptions & Pick<SentenceParts, 'roleLabel'>;

function deviceText(id: unknown, t: T): string | null {
  if (typeof id !== 'string' || id === '') return null;
  return id.startsWith('import:') ? t('activity_fromImport') : id.slice(0, 8);
}

const endings: Readonly<Record<string, PlainMessageId | undefined>> = {
  cancelled: 'activity_cancelled',
  deleted: 'activity_deleted',
};

/**
 * The text for a logged document, e.g. "Sale bill INV-1507 · ₹1,180.00 · deleted". Returns null if the entry contains
 * no document.
 */
function documentText(logged: unknown, t: T): string | null {
  const { type, number, amount_minor: minor, ended } = payloadOf(logged);
  if (!type) return null;
  const id = codeId('docType', payloadText(type));
  const name = t(id);
  const title = `${name === id ? t('docType_other') : name} ${payloadText(number)}`.trim();
  const ending = endings[payloadText(ended)];
  return [title, typeof minor === 'number' && loggedAmount(minor), ending && t(ending)].filter(Boolean).join(' · ');
}

/**
 * The text for a logged transfer, e.g. "Cash Deposit · ₹1,00,000.00". It is made from values in the log entry, so it
 * can be shown even if the transfer was deleted.
 */
function transferText(logged: unknown, t: T, { activityLabels = [] }: DescribeOptions): string | null {
  const { kind, amount_minor: minor } = payloadOf(logged);
  if (!kind) return null;
  const name = activityLabels.map((labels) => labels.formatValue('transfer', 'kind', kind, t)).find(Boolean);
  return `${name ?? payloadText(kind)} · ${loggedAmount(minor)}`;
}

/**
 * The name of the page that contains a setting, e.g. "Print settings". The log shows it, because settings on different
 * pages can have the same name, such as "Size".
 */
function pageText(key: unknown, t: T): string | null {
  const group = SettingsRegistry.lookup(payloadText(key))?.group;
  return group ? t(groupLabelId(group)) : null;
}

export function describeActivity(entry: ActivityEntry, t: T, options: DescribeOptions): ActivityView {
  const { id, action } = entry;
  const [before, after] = [payloadOf(entry.before), payloadOf(entry.after)];
  const [subject = '', verb = ''] = action.split('.');
  const user = entry.userName || t('activity_someone');
  // An offline device uploads its changes later, so an entry shows when the change was made, not when it arrived.
  const occurred = typeof after.occurred_at === 'string' ? Date.parse(after.occurred_at) : Number.NaN;
  return {
    id,
    at: Number.isNaN(occurred) ? entry.at : new Date(occurred),
    userName: user,
    ...activitySentence({ user, action, subject, verb, before, after, roleLabel: options.roleLabel }, t),
    about:
      subject === 'setting'
        ? pageText(after.label, t)
        : (documentText(after.document, t) ?? transferText(after.transfer, t, options)),
    changes: describeChanges(subject, after.changes, t, options),
    device: deviceText(after.device_id, t),
  };
}
