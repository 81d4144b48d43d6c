import { useSession } from '@/core/app/accessors';
import { useFormatter } from '@/core/messages/useT';

/**
 * The greeting for an hour of the day. "Good evening" lasts until 4 in the morning, for shops that are open at night.
 */
export function greetingFor(hour: number) {
  if (hour >= 4 && hour < 12) return 'greet_morning';
  return hour >= 12 && hour < 17 ? 'greet_afternoon' : 'greet_evening';
}

/** The greeting with the user's first name, and today's date, for the home screen. */
export function useGreeting() {
  const { t, date } = useFormatter();
  const name = useSession((session) => session.me?.user.name ?? '');
  const now = new Date();
  return {
    greeting: t(greetingFor(now.getHours()), { name: name.trim().split(/\s+/)[0] ?? '' }),
    today: date(now, { weekday: 'long', day: 'numeric', month: 'long', year: 'numeric' }),
  };
}
