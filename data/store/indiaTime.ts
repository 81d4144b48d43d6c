export interface IndiaTime {
  /** YYYY-MM-DD. */
  readonly date: string;
  /** HH:MM:SS with six decimals; empty when the text is no timestamp. */
  readonly time: string;
  /** Microseconds since 1970. */
  readonly seq: number;
}

const timestamp = /^(\d{4}-\d{2}-\d{2})[T ](\d{2}:\d{2}:\d{2})(?:\.(\d*))?\s*(?:Z|([+-])(\d{2}):?(\d{2})?)?$/;
const indiaOffsetMs = 330 * 60_000;

/** Converts a stored timestamp to India's date and time. One without a time zone is taken as UTC. */
export function indiaTime(stored: string): IndiaTime {
  const text = stored.trim();
  const [, day, clock, fraction = '', sign, hours, minutes = '0'] = timestamp.exec(text) ?? [];
  const utc = Date.parse(`${day}T${clock}Z`);
  if (Number.isNaN(utc)) return { date: text.slice(0, 10), time: '', seq: 0 };
  const zoneMinutes = sign ? Number(`${sign}1`) * (Number(hours) * 60 + Number(minutes)) : 0;
  const instant = utc - zoneMinutes * 60_000;
  const micros = fraction.padEnd(6, '0').slice(0, 6);
  const india = new Date(instant + indiaOffsetMs).toISOString();
  return { date: india.slice(0, 10), time: `${india.slice(11, 19)}.${micros}`, seq: instant * 1000 + Number(micros) };
}
