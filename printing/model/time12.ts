/** Writes 14:05 as 02:05 PM. A text that is no time is returned unchanged. */
export function time12(text: string): string {
  const [, hours, minutes] = /^(\d{1,2}):(\d{2})/.exec(text.trim()) ?? [];
  if (!hours) return text;
  const hour = Number(hours) % 24;
  return `${String(hour % 12 || 12).padStart(2, '0')}:${minutes} ${hour < 12 ? 'AM' : 'PM'}`;
}
