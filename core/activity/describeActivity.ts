import type { ActivityEntry } from '../api/activity';
import type { T } from '../messages/useT';
import { type ActivityChange, type ChangeOptions, describeChanges } from './activityChanges';
import { type ActivitySentence, activitySentence, type SentenceParts } from './activitySentence';
import { payloadOf } from './payload';

/** An entry of the log as a person reads it. */
export interface ActivityView extends ActivitySentence {
  readonly id: string;
  /** An invalid date when neither the device's time nor the service's can be read. */
  readonly at: Date;
  readonly userName: string;
  readonly changes: readonly ActivityChange[];
  readonly device: string | null;
}

export type DescribeOptions = ChangeOptions & Pick<SentenceParts, 'roleLabel'>;

function deviceText(id: unknown, t: T): string | null {
  if (typeof id !== 'string' || id === '') return null;
  return id.startsWith('import:') ? t('activity_fromImport') : id.slice(0, 8);
}

export function describeActivity(entry: ActivityEntry, t: T, options: DescribeOptions): ActivityView {
  const { id, action } = entry;
  const [before, after] = [payloadOf(entry.before), payloadOf(entry.after)];
  const [subject = '', verb = ''] = action.split('.');
  const user = entry.userName || t('activity_someone');
  // A phone that was offline sends its changes long after they were made.
  const occurred = typeof after.occurred_at === 'string' ? Date.parse(after.occurred_at) : Number.NaN;
  return {
    id,
    at: Number.isNaN(occurred) ? entry.at : new Date(occurred),
    userName: user,
    ...activitySentence({ user, action, subject, verb, before, after, roleLabel: options.roleLabel }, t),
    changes: describeChanges(subject, after.changes, t, options),
    device: deviceText(after.device_id, t),
  };
}
