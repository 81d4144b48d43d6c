import { useSession } from '@/core/app/accessors';
import { useFormatter } from '@/core/messages/useT';

/** The greeting of an hour of the day; a shop that is still open at night has a long evening. */
export function greetingFor(hour: number) {
  if (hour >= 4 && hour < 12) return 'greet_morning';
  return hour >= 12 && hour < 17 ? 'greet_afternoon' : 'greet_evening';
}

/** What home says first: a greeting by the first name, and the day. */
export function useGreeting() {
  const { t, date } = useFormatter();
  const name = useSession((session) => session.me?.user.name ?? '');
  const now = new Date();
  return {
    greeting: t(greetingFor(now.getHours()), { name: name.trim().split(/\s+/)[0] ?? '' }),
    today: date(now, { weekday: 'long', day: 'numeric', month: 'long', year: 'numeric' }),
  };
}
