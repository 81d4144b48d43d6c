import type { ActivityView } from './describeActivity';

export interface ActivityDay {
  readonly key: string;
  readonly when: 'today' | 'yesterday' | Date;
  readonly items: readonly ActivityView[];
}

const dayKey = (at: Date) => `${at.getFullYear()}-${at.getMonth()}-${at.getDate()}`;

/**
 * Groups entries by day, in the device's time zone. The service sorts them by arrival, so entries of one day may be
 * apart from each other.
 */
export function groupByDay(views: readonly ActivityView[], now: Date): ActivityDay[] {
  const relativeDays = new Map<string, ActivityDay['when']>([
    [dayKey(now), 'today'],
    [dayKey(new Date(now.getFullYear(), now.getMonth(), now.getDate() - 1)), 'yesterday'],
  ]);
  const days = new Map<string, ActivityDay & { items: ActivityView[] }>();
  for (const view of views) {
    const key = dayKey(view.at);
    const day = days.get(key) ?? { key, when: relativeDays.get(key) ?? view.at, items: [] };
    day.items.push(view);
    days.set(key, day);
  }
  return [...days.values()];
}
